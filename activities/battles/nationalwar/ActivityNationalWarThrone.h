#pragma once
// "National War": round after round two servers fight on a battlefield of their own (see NationWarDataProvider).

#include "activities/battles/nationalwar/NationalWarModels.h"
#include "activities/framework/GameActivity.h"

namespace NationalWar {

class ActivityNationalWarThrone : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    NationalWarModel Model;
    Subject<> ModelChanged;

    void SendMainViewCommand();
    void SendPlayerRankCommand();
    void SendScoreInfoCommand();
    void SendScheduleInfoCommand();
    void SendCountryRankCommand();
    static void CrossBattlefield();  // to the battlefield, or home again

    std::string GetTipStr() override;

private:
    // Only the login's data light its dot; our game server's never do.
    bool HearsBulbPush() const override { return false; }
    void OnAddPushCommandHandler() override;
    // The reply also tells the views.
    void AskAndTell(const char* command, Callback<SFSObject> parse);
    void ShowPopupView(const SFSObject& result);
};

}  // namespace NationalWar
