#pragma once
// The player's friends, with the masters and apprentices in a second tab.

#include "ui/windows/CommonEmptyBaseView.h"

class FriendMainView;
class MasterApprenticeMainView;
enum class QuestJumperPlayerEvent : int32_t;

class FriendView : public CommonEmptyBaseView {
public:
    void AddGuideHand(QuestJumperPlayerEvent evt);

private:
    void OnCreateProvider() override;
    void OnInitializeComponent() override;
    void OnCLickedHelpItem() override;
    void ShowTab(int32_t tab);

    enum Tab : int32_t { FriendsTab, MentorsTab };

    Ref<FriendMainView> mFriends;
    Ref<MasterApprenticeMainView> mMentors;  // none while that is off
};
