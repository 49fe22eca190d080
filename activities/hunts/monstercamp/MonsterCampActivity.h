#pragma once
// "Monster Camp": he fires at it with bullets, and now and then for nothing. Once it has fallen he picks one of three
// boxes.

#include <array>

#include "activities/framework/GameActivity.h"

namespace MonsterCamp {

enum class EnumMonsterCampMode : int32_t { Normal, Advanced };

struct MonsterCampModel {
    static constexpr int32_t Cells = 10;  // that stand for its attacks, however many it withstands

    bool AdActive = false;  // he may switch to the advanced mode
    int32_t TotalAttack = 0, AttackTimes = 0;
    int32_t NeedBullet = 1, AdNeedBullet = 1;  // for one attack, by its mode
    EnumMonsterCampMode Mode{};
    bool Lottery = false, Free = false;  // the next attack costs nothing
    int32_t CurFreeTimes = 0, MaxFreeTimes = 0;
    int64_t NextFreeTime = 0;  // world seconds

    void ParseFrom(const SFSObject& data);  // also the bullets that he has
    int32_t BulletsToAttack() const { return Mode == EnumMonsterCampMode::Normal ? NeedBullet : AdNeedBullet; }
    bool IsTold() const { return TotalAttack > 0; }
    bool HasFallen() const { return IsTold() && AttackTimes >= TotalAttack; }
    int32_t CellsLeft() const;
};

class MonsterCampActivity : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    static constexpr const char* IAP_ITEM_ID = "99997";  // it opens the advanced mode
    static constexpr std::array<int32_t, 5> BulletItems{210137, 210138, 210139, 210140, 210141};
    static constexpr int32_t BuyBulletItemId = 210137;
    static void GetMoreBullets();  // from his bag, or else from the store

    MonsterCampModel Model;
    Subject<> Changed;     // with each reply
    Subject<> CampPlaced;  // it isn't the one that he attacked: after a login, a switch or a box

    void SendGetData();
    void SendAttack(Callback<ItemPresenterInfoList> onHit);  // what it has brought, which is booked already
    // The reply has what is in the boxes under "reward_array0" to "reward_array2". `onRefused` comes however it ends.
    void SendChooseBox(Callback<ItemPresenterInfoList, SFSObject> onOpened, Callback<> onRefused);
    void SendSwitchModel();
    void OnFreeAgain();  // the time of the next free attack has come

    void OnEnterState(EnumActivityState state) override;
    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;
    std::string GetTipStr() override;
    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;

private:
    void Parse(const SFSObject& reply);
    void OnCamp(const SFSObject& reply);
};

}  // namespace MonsterCamp
