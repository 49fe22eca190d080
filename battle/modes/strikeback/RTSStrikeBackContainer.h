#pragma once
// Strike-backs: each member of an alliance goes from floor to floor, and they lend each other heroes for that. A floor
// has four levels, and is won with any of them. Also called joint attack, counterattack and war game.
//
// The container sends the event's requests, and notifies the windows of changes.

#include <map>

#include "battle/campaign/ZoneContainer.h"
#include "battle/modes/strikeback/StrikeBackModels.h"
#include "engine/reactive/Subject.h"

class RTSStrikeBackContainer : public ZoneContainer {
public:
    static constexpr int32_t RTS_JOINT_LEVELS = 4, JOINT_UPHERO_NUMS = 2;
    enum GoType : int32_t { Recruit = 0, Packages = 1, Trial = 2 };  // how to get a hero who has a bonus here

    int32_t Floor = -1;         // -1: no floor is open to him
    int32_t UnLockLv = 0;       // the main building's level from which he can take part
    int32_t CurSweepNums = 0;   // sweeps that he has left
    bool RequestTips = false;   // new heroes were lent to him
    bool HelpTips = false;      // members ask him to lend heroes
    bool RedStoreFlag = false;  // each time it changes, the store has something new
    bool EnterView = false;     // its page is open: lent heroes are offered
    StrikeBackTrialData TrialData;
    HeroCards UpHeroDatas;  // those with a bonus here
    std::array<GoType, JOINT_UPHERO_NUMS> UpHeroGoType{};
    StrikeBackAttackContext AttackContext;
    RefList<StrikeBackRequestData> RequestDatas;
    StrikeBackStoreData StoreData;
    Subject<> RequestsChanged, StoreChanged, TipsChanged;

    void SetSuperset(Ptr<ISupersetInterface> super) override;
    void ClearOnLeave() override;
    void ParseActivity(const SFSObject& activity);

    int32_t ActivityTimeLeft() const;  // seconds
    Ptr<StrikeBackLevelData> GetGameLevelData(int32_t pos) const;
    bool IsShowBubble() const;
    bool IsUpHero(int32_t specId) const;  // also true for another form of such a hero
    Ptr<HeroCardInfo> GetHeroCardInfoHelp(const std::string& uuid, bool needInHelpTime) const;
    HeroCards GetAllHeroHelp() const;
    void SaveContext(int32_t clickPos);
    void UpdateRequestHero(const SFSObject& request);  // a member's own changes; nothing for one who isn't in the list
    void DeleteAllRequestHeros(const std::string& uid);  // when the loans' time is over

    // ---- requests ----
    void SendGetMainInfoCmd(Callback<> onArrived = nullptr);
    void SendTrialHeroCmd(int32_t specId);
    void SendRequestHero(const std::string& uid, const std::string& msg);
    void SendDeleteHelpHero(const std::string& uid, const std::string& uuid);  // gives a lent hero back
    void SendGetStoreInfoCmd();
    void RequestRanks(Callback<SFSObject> onRanks);
    // A page of the players' ranking. `onEnd`: however the request ended.
    void RequestPlayerRanks(int32_t page, Callback<SFSObject> onPage, Callback<> onEnd);
    void SendStoreBuyCmd(const std::string& itemId, int32_t num, Callback<bool> onBought);

private:
    void OnMainInfo(const SFSObject& reply);
    void OnHeroesLent(const SFSObject& push);
    void ParseUpDatas(const SFSArray& heroes);
    Ptr<StrikeBackRequestData> RequestOf(const std::string& uid) const;

    std::map<int32_t, Ref<StrikeBackLevelData>> mLevels;  // by their place, from 1
    DisposableGroup mPushes;
};

Ptr<RTSStrikeBackContainer> StrikeBacks();  // none without the campaign's layer
