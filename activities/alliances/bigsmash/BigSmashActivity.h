#pragma once
// "Big Smash". Members of an alliance form a small troop and fight through a row of stages, each on a battlefield of
// their own. The troops are those of the last panel, with what was pushed since.

#include "activities/alliances/bigsmash/BigSmashModels.h"
#include "activities/framework/GameActivity.h"

namespace BigSmash {

class BigSmashActivity : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    BigSmashPanelModel PanelModel;
    Subject<> PanelChanged;
    std::string JumpToTroopMemberUid;  // who invited him; the page scrolls to his troop, and clears this

    BigSmashTroopModel* MyTroop();                  // none while he is in no troop
    std::vector<BigSmashTroopModel> ShownTroops();  // his own first; not those that fight

    void OpenPanel();  // opens no window: it asks the server for a new PanelModel
    void CreateTroop(Callback<> then);
    void JoinTroop(const std::string& troopId, Callback<> then);
    void LeaveTroop();
    void DeleteTroop();                                         // disbands his own
    void KickOutTroop(const BigSmashTroopMemberModel& member);  // throws one member out of his troop
    void InviteMembers();                                       // in his alliance's chat
    void RequestStagesLeft(Callback<SFSObject> onStages);       // those that he hasn't won yet
    void OpenFight();                                           // for the leader of a troop, as the next
    void Restart();                                             // begins anew with the first stage
    // The "copy" is his troop's own battlefield. He is asked before his city moves there.
    static void MoveToCopy();
    static void CrossBattlefield();  // moves his city there, or home again, without asking

    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;
    std::string GetTipStr() override;
    bool IsUnlock() override;
    void RefreshPage() override { OpenPanel(); }

private:
    void OnAddPushCommandHandler() override;
    void ChangeTroop(Command request, const std::string& toast, Callback<> then = nullptr);
    void OnTroop(const SFSObject& push);
    void OnTroopDeleted(const SFSObject& push);
    void OnFightAnswered(const SFSObject& reply);
    void OnFightNews(bool isFighting);
    void SetInCopy(bool isFighting);

    Disposable mCover;  // opens a waiting screen, until the fight begins
};

}  // namespace BigSmash
