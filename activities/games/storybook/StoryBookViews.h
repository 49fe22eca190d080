#pragma once
// The story book: a page for each chapter, which is turned by its arrows or a finger.

#include "ui/bars/UIActionBarBaseView.h"

struct PointerEvent;

namespace StoryBook {

class StoryBookActivity;
struct StoryBookChapterInfo;

// One side of a leaf.
class StoryBookPage : public UIItem {
public:
    void ShowChapter(const StoryBookChapterInfo& chapter);

private:
    void OnBind(Binder& node) override;

    Ref<StyledText> mTitle, mPage;
    Ref<Node> mChapter;
};

class ActivityStoryBookMainView : public UIActionBarBaseView {
public:
    ActivityStoryBookMainView();
    static void Open(bool onReward = false);  // onReward: at a chapter with something to claim

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void ShowReward();
    void ShowArrows();
    void TurnPages(int32_t pages);
    void OnDragEnd(PointerEvent* event);
    int32_t MaxPage() const;

    const Ref<StoryBookActivity> mActivity;
    Ref<StoryBookPage> mPage, mTurning;
    Ref<Node> mBook, mNextPage, mPreviousPage, mNextRedDot, mPreviousRedDot;
    int32_t mCurrentPage = 1;    // from 1 on, as the chapters
    bool mOpensRewards = false;  // with the book's first data
    bool mIsTurning = false;
};

}  // namespace StoryBook
