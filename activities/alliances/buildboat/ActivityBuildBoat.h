#pragma once
// "Shipyard": an alliance builds a boat. Each member has one task at a time, which allies can help with, and all fill
// the same bar. The tasks' rewards pay for opening cards on a board, one of which hides the great prize that he has
// chosen.

#include "activities/alliances/buildboat/BuildBoatModels.h"
#include "activities/framework/GameActivity.h"

namespace BuildBoat {

class ActivityBuildBoat : public GameActivity<DefaultSkinActivityInfo> {
public:
    using GameActivity::GameActivity;
    enum Tab { Tasks, Help, Board, TabCount };

    BuildBoatDataProvider Provider;
    Subject<> RefreshTaskViewEvent, RefreshHelpViewEvent, RefreshLotteryViewEvent;
    Subject<int32_t> JumpToTabEvent;      // a Tab
    bool IsInAni = false;                 // he can't leave the board while it is shuffled
    bool IsJumpFromAllianceChat = false;  // the page opens its Help tab, and clears this

    // ---- tasks ----
    void GetTaskData();     // requests it, as the other Get...Data
    void RefreshCurTask();  // takes another task in place of his
    void GetTaskRwd();      // claims, as the next
    void GetAllianceTaskRwd();
    bool IsInRwdTime() const;  // the boat is launched: there are no more tasks

    // ---- help ----
    void GetHelpListData();
    void RequestTaskHelp();
    void HelpSomebody(const std::string& uid);
    const BuildBoatHelpModel* GetMyselfHelpItem() const;  // none: he hasn't asked

    // ---- the board ----
    void GetLotteryData();
    void Lottery(int32_t pos);                    // opens the card there, if he can pay for it
    void SelectAndStartLottery(Callback<> then);  // with the great prize that he has chosen
    void RestartLottery();                        // begins a new round

    void RefreshPage() override;
    EnumPageAtEnd PageAtEnd() const override { return EnumPageAtEnd::ClosesAll; }
    std::string GetTipStr() override;

private:
    void OnAddPushCommandHandler() override;
    void OnData(const SFSObject& reply);
    void OnHelpAsked();
    void OnHelped(const std::string& uid, const SFSObject& reply);
    void OfferTasks();
    void OnCard(int32_t pos, const SFSObject& reply);
    void RefreshRedPoint();
};

}  // namespace BuildBoat
