#pragma once
// Signs up his alliance for a time slot, with the members whom he picks.

#include "ui/alerts/UIAlertBody.h"

namespace AllianceBattles {

class AllianceBattleActivity;
class AllianceBattleSignUpList;

class AllianceBattleSignUpView : public UIAlertBody {
public:
    AllianceBattleSignUpView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowSlot();
    void ChooseTime();
    void SignUp();

    const Ref<AllianceBattleActivity> mActivity;
    Ref<StyledText> mSlot;
    Ref<AllianceBattleSignUpList> mMembers;
    std::string mChosenSlot;  // its id
};

}  // namespace AllianceBattles
