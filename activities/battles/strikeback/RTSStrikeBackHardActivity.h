#pragma once
// "The Secret War" opens for players who have won all floors of a strike-back: one troop goes from choice to choice,
// and keeps its wounds.

#include "activities/framework/GameActivity.h"

// Random: what happens there is told only after the choice. Our game server always lets the troop rest.
enum class RTSStrikeBackHardLevelTypeEnum { Random = 0, Battle = 1, Reward = 2, Shop = 3 };
// What has happened there.
enum class RTSStrikeBackHardEventTypeEnum {
    AddHP_One = 0,
    AddHP_All = 1,
    DelHP_One = 2,
    DelHP_All = 3,
    RandomRTS = 4,
    DetailRTS = 5,
    Reward = 6
};

namespace StrikeBack {

struct RTSStrikeBackHardModel {
    int32_t Level = 0;                                      // -1: it is won
    int32_t Pos = -1;                                       // the choice that he has made; -1: none
    std::vector<RTSStrikeBackHardLevelTypeEnum> LevelInfo;  // the choices
    RTSStrikeBackHardEventTypeEnum T{};                     // what his choice has led to; nobody reads it
    SFSObject BattleMap{nullptr}, StoreInfo{nullptr};       // one of these, if it has led there
    int32_t RecoveryTimes = 0, RecoveryLimit = 0;           // how often his troop was healed, and may be
    int32_t FreeRecover = 0, RecoverCost = 0;               // free times that are left, and the price of the others
    SFSObject Battle{nullptr};                              // his troop; none before he has chosen it
    int64_t Point = 0;                                      // the event's coins, which pay for healing and goods

    bool IsWon() const { return Level == -1; }
    bool HasOneWay() const { return IsWon() || LevelInfo.size() == 1; }
    void ParseFrom(const SFSObject& data);  // also updates the troop in the campaign's layer
};

class RTSStrikeBackHardActivity : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    RTSStrikeBackHardModel Model;

    // ---- the callbacks come after the model has changed ----
    void SendOpenView(Callback<> onDone);  // requests the state; opens nothing
    void SendChooseLevel(int32_t pos, Callback<SFSObject> onDone, Callback<> ifLate);
    void SendShopForward(Callback<> onDone);  // goes on from the shop
    void SendRecoveryTroop(bool isFree, Callback<> onDone);
    void SendBuy(const std::string& configId, int32_t count, Callback<bool> onBought);

private:
    void SendAndParse(Command command, Callback<SFSObject> onDone);
};

}  // namespace StrikeBack
