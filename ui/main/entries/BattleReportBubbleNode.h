#pragma once
// The bubble that tells of a new report on the main screen, once nothing covers it. A tap opens the report's mails.

#include "ui/core/UIObject.h"

class TweenSequence;
namespace Mail {
enum class EnumMailChannelID;
}

class BattleReportBubbleNode : public UIItem {
public:
    void ShowBubbleContent(const std::string& title, const std::string& desc, bool win);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowBattleReport(const std::string& mailUid);
    void ShowHuntReport(Mail::EnumMailChannelID channelId);
    void PopOnceSeen();
    void OnClick();

    Ref<Node> mBattleBubbleCup;
    Ref<StyledText> mBattleBubbleTitle, mBattleBubbleTip;
    Ref<TweenSequence> mPopping;
    bool mHasNews = false;  // that he hasn't seen
    Mail::EnumMailChannelID mReportChannel{};
};
