#pragma once
// The page with his own code, and the tab for the code of the friend who has called him back.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class RewardCardRow;

namespace RecallFriend {

class ActivityRecallFriend;

class ActivityRecallFriendView : public UIItem {
public:
    ActivityRecallFriendView();

private:
    enum Tab { OwnCode, FriendsCode };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTab(int32_t tab);
    void RefreshView();
    void ShowFriend();
    void OnClickConfirmCode();
    void OnCheckCode(int32_t result, const std::string& name);
    void OnBound();

    const Ref<ActivityRecallFriend> mActivity;
    Ref<ActivityCommonTimeNode> mNodeTime;
    Ref<StyledTabView> mTab;
    Ref<Node> mOwnCodeTab, mFriendCodeTab, mTips;
    Ref<StyledText> mShareTxt, mShareReward, mPlayerName;
    Ref<RewardCardRow> mRewardNode;
    Ref<TableView> mFriendNode;
    Ref<UIPlayerHead> mPlayerHead;
    Ref<InputField> mInput;
    Ref<StyledButton> mConfirmBtn;
};

}  // namespace RecallFriend
