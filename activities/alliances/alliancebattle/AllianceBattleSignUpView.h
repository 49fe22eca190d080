#pragma once
// Enters his alliance: for one of the slots, with the members whom he picks.

#include "ui/alerts/UIAlertBody.h"

namespace AllianceBattles {

class AllianceBattleActivity;
class AllianceBattleSignUpList;

class AllianceBattleSignUpView : public UIAlertBody {
public:
    AllianceBattleSignUpView();
    ~AllianceBattleSignUpView() override;

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void UpdateTime();
    void BtnTimeClick();
    void BtnConfirmClick();

    const Ref<AllianceBattleActivity> mActivity;
    Ref<StyledText> mLblContent1;
    Ref<AllianceBattleSignUpList> mMembers;
    std::string mChooseRid;  // the slot
};

}  // namespace AllianceBattles
