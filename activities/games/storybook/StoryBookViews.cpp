/*
 * Draws the story book from the activity's model and animates the turning of its leaves. The main
 * view has two page widgets, one that rests and one that folds or unfolds during a turn, and a
 * page rebuilds its content whenever a chapter is shown on it. BookChanged is the signal that
 * makes the main view and the progress item in the action bar read the model again. Page numbers
 * start at 1 but ChapterInfos at index 0, so lookups subtract one. A refresh that comes during a
 * turn is dropped, and the end of the turn makes up for it.
 */
#include "activities/games/storybook/StoryBookViews.h"

#include "activities/common/rewards/BattlefieldPassRewardItem.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/games/storybook/StoryBookActivity.h"
#include "activities/games/storybook/StroyBookProgressView.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/anim/Tween.h"
#include "engine/device/Screen.h"
#include "net/NetSystem.h"
#include "ui/ViewParts.h"
#include "ui/bars/UIActionBar.h"
#include "ui/controls/BarFill.h"
#include "ui/controls/input/UIEventPointer.h"

namespace StoryBook {

namespace {

// ---- a chapter that is open: each number has a design of its own ----

class StoryBookComic : public UIItem {
public:
    // With HasReward set, the cartoon takes the place of the text and nothing else needs filling
    // in. Otherwise the description shows, joined by the reward item if there is a RewardInfo.
    void Binding(const Ref<StoryBookComicInfo>& info) {
        mCartoon->SetActive(info->HasReward);
        mDescription->SetActive(!info->HasReward);
        mReward->SetActive(!info->HasReward && info->RewardInfo);
        if (info->HasReward) return;
        mDescription->SetText(info->Desc());
        if (!info->RewardInfo) return;
        // The case of HasReward has returned above, so "got" can be a plain false here.
        mReward->SetData(info->RewardInfo, /*got=*/false, info->CanReward());
        const auto claim = [info] { GetActivity<StoryBookActivity>()->SendComicReward(info); };
        // A comic that can't be claimed yet gets no handler. None is left over from an earlier
        // binding either, since ShowChapter makes a new StoryBookChapter each time.
        if (info->CanReward()) mReward->SetClickCallBack({this, claim});
    }

private:
    void OnBind(Binder& node) override { node("Cartoon", mCartoon)("Desc", mDescription)("Reward", mReward); }

    Ref<UIHotImage> mCartoon;
    Ref<StyledText> mDescription;
    Ref<BattlefieldPassRewardItem> mReward;
};

class StoryBookChapter : public UIItem {
public:
    // The page number picks the prefab: page 3 loads storybookchapter_3.
    // StoryBookPage::ShowChapter checks the range from 1 to Designs before it constructs one.
    explicit StoryBookChapter(int32_t page) {
        SetAsset(Format("activity/prefab/storybookchapter_{0}.assetbundle", page));
    }

    void ShowView(const StoryBookChapterInfo& info) {
        // Runs over the prefab's nodes instead of the chapter's entries: with 3 comics, the first
        // 3 nodes are bound and the other 2 hidden, and ComicInfos isn't read past its end.
        for (size_t i = 0; i < mComics.size(); ++i) {
            mComics[i]->SetActive(i < info.ComicInfos.size());
            if (i < info.ComicInfos.size()) mComics[i]->Binding(info.ComicInfos[i]);
        }
    }

private:
    static constexpr size_t COMIC_NUM = 5;
    void OnBind(Binder& node) override { node("Comics/Node{0}", mComics, COMIC_NUM); }

    RefList<StoryBookComic> mComics;
};

// ---- a chapter that is still closed: how long that takes ----

class StoryBookChapter_Unlock : public UIItem {
public:
    StoryBookChapter_Unlock() : mActivity(GetActivity<StoryBookActivity>()) {}

    void ShowView(const StoryBookChapterInfo& info) {
        const StoryBookModel& book = *mActivity->Model;
        mPrivilegeHint->SetActive(!book.HavePrivilege);
        mPayButton->SetActive(!book.HavePrivilege);
        mPayButton->SetButtonText(mActivity->PriceOfPrivilege());
        mTimeLeft->Pattern = Lang::GetString("comicbook11");  // "This chapter opens in {0}"
        mTimeLeft->Write = &TimeHelper::GetTimeStringBySeconds;
        // At the start time no request is sent. BookChanged alone makes the main view call
        // ShowChapter again, which asks IsUnlock anew and replaces this item. The callback holds
        // the activity and not this item, because that refresh removes the item.
        mTimeLeft->Until(info.StartTime, [event = mActivity] { event->BookChanged.OnNext(); });
    }

private:
    void OnBind(Binder& node) override {
        node("TimeDesc", mTimeLeft)("OpenDesc", mPrivilegeHint);
        node("mBtnPay", mPayButton, [this] { mActivity->BuyPrivilege(); });
    }

    const Ref<StoryBookActivity> mActivity;
    Ref<CountdownLabel> mTimeLeft;
    Ref<StyledText> mPrivilegeHint;
    Ref<StyledButton> mPayButton;
};

// ---- his progress, in the top bar ----

class StoryBookProgressReward : public UIItem {
public:
    StoryBookProgressReward() : mActivity(GetActivity<StoryBookActivity>()) {}

private:
    void OnBind(Binder& node) override {
        // Without cells the window would have no rows, so the click does nothing then.
        node("mSprStage", [this] {
            if (!mActivity->Model->CellInfos.empty()) StroyBookProgressView::Open();
        });
        node("mAniStage", mRewardGlow)("mSprProgress", mProgress)("mSprProgress/Area/Fill", mProgressFill);
        node("mSprProgress/mlblProgressValue", mProgressText);
    }

    void OnInitializeComponent() override {
        mActivity->BookChanged.Subscribe({this, &StoryBookProgressReward::RefreshView}).AddTo(Disposables());
        RefreshView();
    }

    // HasProgressReward decides both the glow and the sprite of the fill. The text sets the
    // rewards against the number of cells, so 3 of 12 reads "3/12".
    void RefreshView() {
        const StoryBookModel& book = *mActivity->Model;
        const auto all = static_cast<int32_t>(book.CellInfos.size());
        const bool hasReward = mActivity->HasProgressReward();
        mRewardGlow->SetActive(hasReward);
        mProgressFill->SetSprite(SpriteCollectionManager::GetSprite(hasReward ? "hv_progress_1" : "S_JDTlan1"));
        mProgress->SetValue(static_cast<float>(BarFill::Share(book.CurRewardNum(), all)));
        mProgressText->SetText(Format("{0}/{1}", book.CurRewardNum(), all));
    }

    const Ref<StoryBookActivity> mActivity;
    Ref<Node> mRewardGlow;
    Ref<Slider> mProgress;
    Ref<AdvancedImage> mProgressFill;
    Ref<StyledText> mProgressText;
};

}  // namespace

// ---- a page ----

void StoryBookPage::OnBind(Binder& node) { node("Title", mTitle)("Page", mPage)("ChapterConent", mChapter); }

void StoryBookPage::ShowChapter(const StoryBookChapterInfo& chapter) {
    mTitle->SetText(Lang::GetString(chapter.Title));
    mPage->SetText(Format("-{0}-", chapter.Page));
    // The last content goes first, because a page widget is used for many chapters and would
    // otherwise pile them up.
    RemoveSubitemsFromNode(mChapter);
    if (!chapter.IsUnlock()) return AddSubitemToNode<StoryBookChapter_Unlock>(mChapter)->ShowView(chapter);
    // An open chapter without a design of its own keeps just its title and number. The check has
    // to come before the constructor, which builds the asset's name from the page.
    if (chapter.Page < 1 || chapter.Page > StoryBookChapterInfo::Designs) return;
    const auto design = Make<StoryBookChapter>(chapter.Page);
    // ShowView walks mComics, which OnBind fills, so the item is added to the node before it gets
    // its data.
    AddSubItemInstanceToNode(design, mChapter);
    design->ShowView(chapter);
}

// ---- the book ----

ActivityStoryBookMainView::ActivityStoryBookMainView() : mActivity(GetActivity<StoryBookActivity>()) {}

// The reward item is registered before the view is created, since the view's OnCreateProvider then
// sets up the action bar that goes with it.
void ActivityStoryBookMainView::Open(bool onReward) {
    UIActionBar::AddExpandItem(EButtonType::STORYBOOK_REWARD,
                               []() -> Ref<UIItem> { return Make<StoryBookProgressReward>(); });
    // The flag can be set after creation because OnInitializeComponent doesn't call RefreshView
    // itself. It is read at the first BookChanged that follows.
    UIManager::CreateActionBarView<ActivityStoryBookMainView>()->mOpensRewards = onReward;
}

void ActivityStoryBookMainView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_NORMAL_BACK_STAGE_REWARD_STORYBOOK, mActivity->Info.DisplayName());
}

void ActivityStoryBookMainView::OnBind(Binder& node) {
    node("Book", mBook)("Book/mPage", mPage)("Book/mTurning", mTurning);
    node("Arrows/PrePage", mPreviousPage, [this] { TurnPages(-1); })("Arrows/PrePage/PreRed", mPreviousRedDot);
    node("Arrows/NextPage", mNextPage, [this] { TurnPages(1); })("Arrows/NextPage/NextRed", mNextRedDot);
}

void ActivityStoryBookMainView::OnInitializeComponent() {
    UGUIEvents::GetDrag(mBook)->onEndDrag = {this, &ActivityStoryBookMainView::OnDragEnd};
    mActivity->BookChanged.Subscribe({this, &ActivityStoryBookMainView::RefreshView}).AddTo(Disposables());
    // The building opens the book, so it isn't the event's page, which would refresh itself.
    const auto askAgain = [this] { mActivity->SendCmdInit(); };
    Systems().Net()->SFS().AddPushCommandHandler("push.comic.book.have.reward", {this, askAgain}).AddTo(Disposables());
    // The book stays hidden until RefreshView finds a page to show. The request goes out last,
    // when the subscription for its result is in place.
    mBook->SetActive(false);
    mActivity->SendCmdInit();
}

// He can turn to the open chapters, and to the first one that is still closed.
int32_t ActivityStoryBookMainView::MaxPage() const {
    const auto& chapters = mActivity->Model->ChapterInfos;
    const auto closed = std::ranges::find_if(chapters, [](const auto& chapter) { return !chapter->IsUnlock(); });
    // For open, open, closed, closed this is 2 and the result is 3, the first closed page. With 4
    // open chapters the result is 4, and without chapters it is 0.
    const auto openChapters = static_cast<int32_t>(closed - chapters.begin());
    return closed == chapters.end() ? openChapters : openChapters + 1;
}

void ActivityStoryBookMainView::RefreshView() {
    if (mIsTurning) return;  // this is called again once the page has turned
    // Taking the flag clears it, so later refreshes don't move the player to another page. This
    // has to come before the clamp, as ShowReward may change mCurrentPage.
    if (std::exchange(mOpensRewards, false)) ShowReward();
    mBook->SetActive(MaxPage() > 0);
    // The inner max keeps the upper bound at 1 or more, because std::clamp is undefined if its
    // bounds cross. Without chapters the page stays 1, both arrows go off, and the return below
    // comes before ChapterInfos is indexed.
    mCurrentPage = std::clamp(mCurrentPage, 1, std::max(MaxPage(), 1));
    ShowArrows();
    if (MaxPage() < 1) return;
    mPage->ShowChapter(*mActivity->Model->ChapterInfos[mCurrentPage - 1]);
}

void ActivityStoryBookMainView::ShowReward() {
    // An index of 0 leaves the current page as it is; other values are taken as a page number.
    if (const int32_t page = mActivity->GetComicRewardViewIndex()) mCurrentPage = page;
    if (mActivity->HasProgressReward()) StroyBookProgressView::Open();
}

void ActivityStoryBookMainView::ShowArrows() {
    const auto& chapters = mActivity->Model->ChapterInfos;
    const bool hasPre = mCurrentPage > 1, hasNext = mCurrentPage < MaxPage();
    mPreviousPage->SetActive(hasPre);
    mNextPage->SetActive(hasNext);
    // hasPre and hasNext also guard the indices. On page 3, the page before is chapters[1] and the
    // page after is chapters[3].
    mPreviousRedDot->SetActive(hasPre && chapters[mCurrentPage - 2]->HasReward());
    mNextRedDot->SetActive(hasNext && chapters[mCurrentPage]->HasReward());
}

// Forward, the old page folds away to the left; back, the new one comes from there.
void ActivityStoryBookMainView::TurnPages(int32_t pages) {
    constexpr double secondsOfATurn = 0.5;
    const int32_t next = mCurrentPage + pages;
    // Arrows and drags both end up here, so this one check stops a second turn during the first
    // and a turn past either end.
    if (mIsTurning || next < 1 || next > MaxPage()) return;
    const auto& chapters = mActivity->Model->ChapterInfos;
    const bool isForward = pages > 0;
    const Vector3 folded{0, 1, 1};
    mIsTurning = true;
    mTurning->Show();
    // Forward from 2 to 3, the leaf shows chapter 2 and folds away while mPage already shows 3.
    // Back from 3 to 2, the leaf shows chapter 2 and unfolds, while mPage keeps 3 until the turn
    // is over.
    mTurning->ShowChapter(*chapters[(isForward ? mCurrentPage : next) - 1]);
    mTurning->Root()->SetLocalScale(isForward ? Vector3::One : folded);
    mCurrentPage = next;
    if (isForward) mPage->ShowChapter(*chapters[next - 1]);
    const auto onTurned = [this] {
        // The flag has to be cleared before RefreshView, which returns at once while it is set.
        // That refresh also puts the new chapter on mPage after a turn back, and updates the
        // arrows.
        mIsTurning = false;
        mTurning->Hide();
        RefreshView();
    };
    Tween::Scale(mTurning->Root(), isForward ? folded : Vector3::One, secondsOfATurn)->OnComplete({this, onTurned});
}

void ActivityStoryBookMainView::OnDragEnd(PointerEvent* event) {
    // A drag has to cover a third of the screen's width: 360 on a screen of 1080. A shorter one
    // does nothing, and a drag to the left turns forward.
    const float dragged = event->Position.x - event->PressPosition.x, neededToTurn = Screen::Size().x / 3;
    if (std::abs(dragged) >= neededToTurn) TurnPages(dragged < 0 ? 1 : -1);
}

}  // namespace StoryBook
