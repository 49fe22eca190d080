#pragma once
// "Brick Tower": passes one above the other, each held by heroes who are weak against one kind of troops. Fast wins and
// surviving troops earn stars, and those rank him.

#include "activities/framework/GameActivity.h"
#include "engine/core/OrderedMap.h"
#include "heroes/core/HeroCardInfo.h"

enum class EnumRTSStrategyType;

namespace BrickTower {

class RTSActivityBrickTowerActInfo : public SkinActivityInfoV2 {
public:
    int32_t main_level = 0;  // of the Command Centre, from which on he sees the event
    void ParseFrom(const SFSObject& data) override;
};

struct BrickTowerPanelModel {
    static constexpr int32_t Locked = -1;

    int32_t TotalTime = 0;                   // of all passes; 0: none is won
    OrderedMap<std::string, int32_t> Stars;  // by the pass's id; or Locked

    void ParseFrom(const SFSObject& data);
};

struct BrickTowerPassModel : ISFSModel {
    std::string Pass, RTSId;  // its id, and its battle's
    HeroCards NPCs;
    std::vector<ItemPresenterInfoList> StarRewards;
    EnumRTSStrategyType Strategy{};  // the troops that fight better here, if he brings no others
    float StrategyValue = 0;         // by how many percent
    float Attack = 0, Hp = 0;        // bonuses of the enemies, in percent
    std::string StrategyDesc;
    int32_t PassTime = 0, Star = 0;            // his best: seconds, and stars
    int32_t ConsumeTime = 0, TroopsAlive = 0;  // limits for the stars: seconds, and heroes who still stand

    void ParseFrom(const SFSObject& data) override;
};

class RTSActivityBrickTower : public GameActivity<RTSActivityBrickTowerActInfo> {
public:
    using GameActivity::GameActivity;

    BrickTowerPanelModel PanelModel;
    Subject<> PanelChanged;

    void CmdPanelData();  // requests PanelModel
    void CmdPassData(const std::string& pass, Callback<Ref<BrickTowerPassModel>> onDone);
    // Applies the pass's bonuses to the enemies, so that their heroes' cards show them too.
    static void PrepareBattle(const BrickTowerPassModel& pass);
    static void StartBattle(const BrickTowerPassModel& pass);

    bool CanShow() override;
    std::string GetTipStr() override { return Info.GetLangString("brick_tower_2"); }  // "Each pass of the tower is..."
    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;
};

}  // namespace BrickTower
