#pragma once
// What the pages of scored events share: a line with the time, one or two rows of tabs, and below them one of three:
// parts that scroll (the ladder, the rules), a ranking with the way to past ones, or the preview.

#include "activities/framework/RankRewardModels.h"
#include "ui/core/UIObject.h"

enum class EnumActivityEventType : int32_t;
class ActivityEventView;
class ActivityInfo;
class ActivityReadyPreView;
class ActivityScoreRewardView;
class IGameActivity;
struct PhaseModel;
enum class EnumActivityHistoryType : int32_t;

class ScoreActivityPage : public UIItem {
protected:
    ScoreActivityPage(Ptr<IGameActivity> activity, EnumActivityHistoryType history);

    struct Ladder {
        const RefList<RewardModel>& Stages;
        int64_t Score;
        const std::string& Rules;
        int32_t StagesHelp, RulesHelp;    // texts; the first may be 0 for none
        EnumActivityEventType RulesOf{};  // SuperLord: effects raise its points
    };

    // ---- each takes the place of what was shown ----
    void ShowWaiting();  // while a request is under way; after that it says that nothing came
    // Without details it says what the event's table does. Its button is hidden until SetButtonVisible.
    ActivityReadyPreView& ShowPreview(const std::string& details, Callback<> onButton = nullptr);
    void ShowScrolling();
    void ShowLadder(const Ladder& ladder);
    template <class VIEW>
    VIEW& ShowRanking(Ref<VIEW>& kept, bool withHistory = true) {
        ShowRankContent(withHistory);
        return ShowPart(kept, mRankArea);
    }

    // Made at its first use.
    template <class VIEW>
    VIEW& ShowPart(Ref<VIEW>& kept, Ptr<Node> parent) {
        if (!kept) kept = AddSubitemToNode<VIEW>(parent);
        kept->Show();
        return *kept;
    }

    // Which rows of tabs stand above what is shown. Above the preview there are none, and while the page waits there is
    // no second one.
    virtual bool HasFirstTab() const { return true; }
    virtual bool HasSecondTab() const { return false; }

    void EverySecond(Callback<> tick);  // called at once, too; replaces the last one
    void StopSeconds() { mSeconds.Dispose(); }
    void ShowTimeLeft(const std::string& format, int64_t seconds);
    // The countdowns are one step ahead: with exactly 5 seconds left, they show 4.
    static int64_t TimeToEnd(int64_t end, int64_t now) { return end - now - 1; }
    void ShowTimeTo(int64_t start, int64_t end);  // world milliseconds; at the end he is taken back to the main screen
    void ShowPhase(const PhaseModel& phase);
    void ShowHelp(const std::string& text);  // behind a button above the tabs
    // A tab's title, and below it his rank: "5000+" when it is too far down. With isUnrankedFarDown that is also shown
    // to unranked players.
    static std::string RankCaption(int32_t title, int64_t rank, bool isUnrankedFarDown);

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    EnumActivityHistoryType mHistoryType;  // what the button for past rounds shows
    Ref<StyledText> mTitle, mTime;
    Ref<StyledTabView> mFirstTab, mSecondTab;
    Ref<Node> mScrollContent;

private:
    void ShowOnly(Ptr<Node> area);
    void ShowRankContent(bool withHistory);
    void ShowRequests(int32_t underWay);

    const Ref<IGameActivity> mEvent;
    std::string mHelp;
    Ref<Node> mHelpButton, mHeader, mWaiting, mBusy, mScroll, mRankArea, mHistory, mReadyArea;
    Ref<ActivityScoreRewardView> mLadderView;
    Ref<ActivityEventView> mRulesView;
    Ref<ActivityReadyPreView> mReadyView;
    SerialDisposable mSeconds;
};
