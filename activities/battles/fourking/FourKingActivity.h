#pragma once
// "War of the Camps": the servers form a matrix, and camps hold them. Players earn score, buy effects for
// themselves with it, and move to servers at their camp's front.

#include "activities/battles/fourking/FourKingModels.h"
#include "activities/framework/GameActivity.h"
#include "effects/EffectProviders.h"

namespace FourKings {

class FourKingActivity : public GameActivity<FourKingActivityInfo>, public ISystemEffectProviderInterface {
public:
    using GameActivity::GameActivity;

    OrderedMap<int32_t, Ref<FourKingCampModel>> CampDict;  // by their places on the matrix
    EnumFourKingCamp PlayerCamp{};
    int32_t PlayerServer = 0;          // where he fights
    bool IsHomeless = false;           // his camp holds nothing
    RefList<FourKingBuffModel> Buffs;  // by their effects
    Subject<> BuffListener;            // he has bought a level

    void GetMatrixInfo(Callback<> onInfo, bool isForAMove = false);  // for a move, the waiting screen is shown
    void GetInitData();
    void RequestLastWinners(Callback<SFSObject> onWinners);  // of the last war
    void RequestBuildings(Callback<SFSObject> onBuildings);  // on the server where he fights
    void RequestRanks(Callback<SFSObject> onRanks);          // of players and camps
    void UpgradeBuff(GameEffect effect);
    void ShowTips() const;  // the event's rules

    bool CanJump(int32_t serverId) const;                  // whether his city may move there
    bool IsAtFront(const FourKingCampModel& place) const;  // another camp's, beside one of his own
    int32_t GetWoundedAutoCureReduce() const;              // percent, for the virtual hospital

    std::string Name() const override;
    EffectValue GetEffectValue(GameEffect effect, const AbsBuffParam* param) override;

    void OnCreate() override;
    void OnPurge() override;
    void OnParseActivityInfoData(const SFSObject& data) override;
    void OnRenewInfoData(const SFSObject& element, const SFSObject&) override { TakeOwn(element); }
    void OnAddPushCommandHandler() override;
    bool CanShow() override;
    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;
    EnumPageAtEnd PageAtEnd() const override { return EnumPageAtEnd::ClosesAll; }

private:
    void OnInitData(const SFSObject& reply);
    void TakeOwn(const SFSObject& data);  // his camp, his score and what he has bought with it
    void UpdateBuffs(const SFSObject& data, const char* key);

    SerialDisposable mTimer;  // asks again once the war has begun
};

Ref<FourKingActivity> War();  // for its pages

}  // namespace FourKings
