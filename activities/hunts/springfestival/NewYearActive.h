#pragma once
// "Spring Festival": each player pitches a tent on the map and guards it, fights from the event's page, and calls his
// alliance for help through its chat.

#include "activities/framework/GameActivity.h"
#include "engine/reactive/Subject.h"

class BaseTileModel;

namespace SpringFestival {

enum class TentStatus { None = 0, Placed, Open };  // open: his troops guard it, so he can fight

class NewYearActive : public GameActivity<SkinActivityInfoV2> {
public:
    using GameActivity::GameActivity;

    int32_t CurAttackNum = 0, MaxAttackNum = 0;  // fights: those he has had, and their limit
    int32_t CurHelpNum = 0, MaxHelpNum = 0;      // likewise, to help allies
    int32_t FailureTimes = 0;                    // lost fights after which the enemy is weaker
    ItemPresenterInfoList Rwd;
    bool CanCallHelp = false;
    int64_t Position = -1;  // the location of his tent
    TentStatus PositionStatus = TentStatus::None;
    bool ShowGuide = true;  // explains how to call for help, until he has read it
    Subject<> Refreshed;

    void GetViewData();                                          // requests all of the above
    void GotoAttack();                                           // goes nowhere: his troops at the tent fight
    void SendHelpMsg(int64_t worldPos);                          // calls his alliance to the tent there
    void HelpSomeOne(const std::string& uid, int64_t worldPos);  // marches to an ally's tent

    std::string GetTipStr() override;

private:
    static void MarchToTent(const Ref<BaseTileModel>& tent);
};

}  // namespace SpringFestival
