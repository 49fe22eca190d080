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
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<Node> mOwnCodeTab, mFriendCodeTab, mEmptyHint;
    Ref<StyledText> mShareCode, mShareReward, mPlayerName;
    Ref<RewardCardRow> mRewards;
    Ref<TableView> mFriends;
    Ref<UIPlayerHead> mPlayerHead;
    Ref<InputField> mInput;
    Ref<StyledButton> mConfirmButton;
};

}  // namespace RecallFriend
