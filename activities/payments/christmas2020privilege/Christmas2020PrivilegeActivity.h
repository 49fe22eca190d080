#pragma once
// "Winter Privilege": a pack that makes heroes and planes stronger until the event ends, and gives a reward at regular
// intervals.

#include "activities/framework/GameActivity.h"

namespace Christmas2020Privilege {

class Christmas2020PrivilegeModel : public SkinActivityInfoV2 {
public:
    void ParseFrom(const SFSObject& data) override;
    void AddEffects(const SFSObject& data) const;  // they add up: the server sends each only once
    bool CanClaim() const;

    std::string ExchangeId;                                   // of the pack
    bool Buy = false;                                         // he has bought it
    int64_t NextRewardTime = 0;                               // world seconds
    std::vector<std::string> HeroList, EquipList;             // those that get twice the bonus
    std::vector<std::pair<std::string, std::string>> DesDic;  // text keys, and the value in each text
    ItemPresenterInfoList Rewards;
};

class Christmas2020PrivilegeActivity : public GameActivity<Christmas2020PrivilegeModel> {
public:
    using GameActivity::GameActivity;

    Subject<> ModelChanged;

    void SendGetData();
    void SendGetReward();

    std::string GetTipStr() override;
    void OnRenewInfoData(const SFSObject& element, const SFSObject& data) override;
    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;

private:
    void OnData(const SFSObject& reply);
    void TellChanged();
};

}  // namespace Christmas2020Privilege
