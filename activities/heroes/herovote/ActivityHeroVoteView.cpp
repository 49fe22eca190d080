/*
 * Shows the vote as a podium of three, a table of the other places and the player's own row, and
 * lets him vote or share. RefreshView rebuilds all of it from the event's ViewModel whenever
 * Changed fires. Until the voting ends, the podium shows closed boxes instead of heroes. A tick
 * each second keeps the button's label right and asks for the result once, some seconds after the
 * end. The vote button opens a dialog with the player's best heroes, whose choice goes back to the
 * event as a vote or, after the end, as a share.
 */
#include "activities/heroes/herovote/ActivityHeroVoteView.h"

#include <ranges>

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/rewards/ActivityCommonRewardView.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/heroes/herovote/ActivityHeroVote.h"
#include "app/specs/ResourceSpec.h"
#include "engine/core/Sort.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/HeroListMgr.h"
#include "heroes/core/HeroSources.h"
#include "heroes/views/HeroCardHelper.h"
#include "heroes/views/HeroCardMiddle.h"
#include "heroes/views/HeroCardSmall.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"

namespace HeroVote {

namespace {

bool IsHidden(const HeroVoteRankModel& row) { return row.HeroId == HeroConst::UNKNOW_HERO_SPEC_ID; }
bool IsOnPodium(int32_t rank) { return rank >= 1 && rank <= 3; }

// Rank 2 gives "HeroVoteBox_2". Rank 7 and rank 0, which means no rank, both give "HeroVoteBox_4".
std::string BoxOf(int32_t rank) {
    constexpr int32_t boxOfOthers = 4;
    return Format("HeroVoteBox_{0}", IsOnPodium(rank) ? rank : boxOfOthers);
}

void PreviewRwd(const HeroVoteRankModel& row) {
    if (row.Rwd.empty()) return;
    ActivityCommonRewardView::Open(Lang::GetString(Lang::Rewards), "", EnumActivityRewardViewSize::Small, row.Rwd);
}

// After the vote, heroes can still be shared.
std::string VoteOrShare(bool isVote) { return Lang::GetString(isVote ? "bbs4" : "blog_share_label"); }  // "Vote"

// One of each kind.
HeroCards BestHeroes() {
    HeroCards heroes;
    // Keeps heroes of class A or S. Of several cards with the same Id, the first one in the list
    // stays, so an Id is enough to tell the cards in the dialog apart.
    for (const Ref<HeroCardInfo>& hero : OwnHeroes().GetAllHero())
        if ((hero->Config.IsHeroA() || hero->Config.IsHeroS()) &&
            std::ranges::count(heroes, hero->Id, &HeroCardInfo::Id) == 0)
            heroes.push_back(hero);
    // The minus puts the highest Order first: 3 and 9 become -3 and -9, and -9 sorts before -3.
    SortByKey(heroes, [](const Ref<HeroCardInfo>& hero) { return -hero->Config.BaseConfig->Order; });
    return heroes;
}

// He chooses one of his best heroes.
class ActivityHeroVoteSelectDialog : public UIAlertBody {
public:
    static void Open(bool isVote, Callback<int32_t> onConfirm) {
        const auto dialog = OpenAlert<ActivityHeroVoteSelectDialog>();
        dialog->mOnConfirm = std::move(onConfirm);
        dialog->mConfirmButton->SetButtonText(VoteOrShare(isVote));
        dialog->ShowHeroes(BestHeroes());
    }

private:
    void OnBind(Binder& node) override {
        node("Content/Scroll/Viewport/Content/Heroes", mContent)("Content/mLblTips", mTip);
        node("Bottom/mBtnConfirm", mConfirmButton, &ActivityHeroVoteSelectDialog::OnClickConfirm);
    }

    void ShowHeroes(const HeroCards& heroes) {
        constexpr float cardSide = 106;
        // The cards are made in the order of the heroes. ChooseHero relies on this: mHeroCards[i]
        // belongs to mHeroes[i].
        mHeroCards = ShowItems<ItemCardWithNumber>(
            mContent, heroes, [this](ItemCardWithNumber& card, const Ref<HeroCardInfo>& hero) {
                card.SetContext(hero);
                card.SetNumberVisible(false);
                card.SetContextScaleSize({cardSide, cardSide});
                card.Presenter()->SetClickListener({this, [this, hero](Ptr<ItemPresenter>) { ChooseHero(hero->Id); }});
            });
        // Has to be set before ChooseHero below, which reads mHeroes for each card.
        mHeroes = heroes;
        mTip->SetText(Lang::GetString(heroes.empty() ? "hero_vote_nobody" : "hero_vote_choose"));
        // On opening, the chosen id is still unknown: no card is marked, and the confirm button
        // stays disabled until he taps one.
        ChooseHero(mChosenHeroId);
    }

    void ChooseHero(int32_t heroId) {
        mChosenHeroId = heroId;
        for (size_t i = 0; i < mHeroCards.size(); ++i)
            mHeroCards[i]->Presenter()->SetSelectAble(mHeroes[i]->Id == heroId);
        mConfirmButton->SetInteractable(heroId != HeroConst::UNKNOW_HERO_SPEC_ID);
    }

    void OnClickConfirm() {
        // Runs before the dialog closes, while the callback and the chosen id, both members of the
        // dialog, certainly still exist.
        mOnConfirm(mChosenHeroId);
        CloseContainer();
    }

    Callback<int32_t> mOnConfirm;
    HeroCards mHeroes;
    RefList<ItemCardWithNumber> mHeroCards;
    int32_t mChosenHeroId = HeroConst::UNKNOW_HERO_SPEC_ID;
    Ref<Node> mContent;
    Ref<StyledText> mTip;
    Ref<StyledButton> mConfirmButton;
};

}  // namespace

// One of the first three: a closed box, and later the hero.
class HeroVotePodium : public UIItem {
public:
    // While voting is on, the box part is shown and the card is hidden; afterwards it is the other
    // way round. The place comes from the position on the podium, not from row.Rank, so a place
    // without a row still gets its box.
    void SetData(const HeroVoteRankModel& row, int32_t place, bool isVoteStage) {
        mRow = row;
        mCard->SetActive(!isVoteStage);
        mBoxPart->SetActive(isVoteStage);
        for (const Ref<UIHotImage>& box : {mBox, mRewardIcon}) box->SetHotImageId(BoxOf(place));
        mRewardIcon->SetActive(!isVoteStage);
        // Votes are hidden as a dash during the voting even if the row has a count, and later for
        // a hero who is still secret.
        const bool isHidden = isVoteStage || IsHidden(row);
        mVotes->SetText(
            Lang::Labelled(Lang::GetString("ranking03"),  // "Votes"
                           isHidden ? "-" : ResourcePresentSpec::GetFormattedResourceString(row.VoteCount)));
        if (isVoteStage) return;
        mCard->CardStyle = IsHidden(row) ? EnumHeroCardMiddleStyle::ReplaceUnknow : EnumHeroCardMiddleStyle::Replace;
        mCard->SetData(IsHidden(row) ? nullptr : Make<HeroCardInfo>(row.HeroId, EnumHeroDataSource::Others));
        // The listener reads mRow at the time of the click, so it previews the rewards of the
        // latest data.
        mCard->SetClickedListener({this, [this] { PreviewRwd(mRow); }});
    }

private:
    void OnBind(Binder& node) override {
        node("Hero/mCard", mCard)("Hero/mImgRank", mBoxPart, [this] { PreviewRwd(mRow); })("Hero/mImgRank/Box", mBox);
        node("Hero/mVoteRwdIcon", mRewardIcon, [this] { PreviewRwd(mRow); })("mLblVoteCount", mVotes);
    }

    HeroVoteRankModel mRow;
    Ref<HeroCardMiddle> mCard;
    Ref<Node> mBoxPart;
    Ref<UIHotImage> mBox, mRewardIcon;
    Ref<StyledText> mVotes;
};

// A row of the ranking, and his own below it.
class ActivityHeroVoteItem : public UIItem {
public:
    void Binding(const HeroVoteRankModel& data) {
        // The card is built from the id alone and marked as belonging to others, since the player
        // needn't own the hero.
        const Ref<HeroCardInfo> hero =
            IsHidden(data) ? nullptr : Make<HeroCardInfo>(data.HeroId, EnumHeroDataSource::Others);
        mRow = data;
        ShowRank(data.Rank);
        ShowHero(hero);
        mNameAndVotes->SetText((hero ? hero->Name() : "-") + "\n" +
                               Lang::Labelled(Lang::GetString("ranking03"),  // "Votes"
                                              data.VoteCount > 0 ? std::to_string(data.VoteCount) : "-"));
        mRewardBox->SetHotImageId(BoxOf(data.Rank));
    }

    void SetMySelfItem(const HeroVoteRankModel& data) {
        mOwnRowMark->SetActive(true);
        mRewardBox->SetActive(false);
        Binding(data);
        // Has to come after Binding, which writes the same text. OwnRow gives an unknown hero
        // exactly when the player hasn't voted, so this replaces the dashes with a hint.
        if (IsHidden(data)) mNameAndVotes->SetText(Lang::GetString("hero_vote_not_yet"));
    }

private:
    void OnBind(Binder& node) override {
        node("YellowBgImage", mOwnRowMark)("Rank/RankImage", mRankImage)("Rank/RankText", mRankText);
        node("Hero/NodeHero", mHeroCard)("Hero/UnknowHero", mUnknownHero)("LblContent", mNameAndVotes);
        node("ImgRwd", mRewardBox, [this] { PreviewRwd(mRow); });
    }

    // Rank 2 shows the picture "ranking_2" and no text, rank 5 shows "5", and rank 0 shows "-".
    void ShowRank(int32_t rank) {
        const bool isOnPodium = IsOnPodium(rank);
        const std::string number = rank > 0 ? std::to_string(rank) : "-";
        mRankImage->SetActive(isOnPodium);
        if (isOnPodium) HeroCardHelper::SetSpriteName(mRankImage, Format("ranking_{0}", rank));
        mRankText->SetText(isOnPodium ? "" : number);
    }

    void ShowHero(const Ref<HeroCardInfo>& hero) {
        constexpr float cardSide = 84;
        mHeroCard->SetActive(hero != nullptr);
        mUnknownHero->SetActive(!hero);
        if (!hero) return;
        mHeroCard->SetContext(hero,
                              CustomPresenterStyle::For<HeroCardSmall>(EnumHeroSmallCardStyle::BorderIconNoLvNoStar));
        mHeroCard->SetContextScaleSize({cardSide, cardSide});
    }

    HeroVoteRankModel mRow;
    Ref<Node> mOwnRowMark, mUnknownHero;
    Ref<Image> mRankImage;
    Ref<ItemPresenter> mHeroCard;
    Ref<StyledText> mRankText, mNameAndVotes;
    Ref<UIHotImage> mRewardBox;
};

// ---- the page ----

ActivityHeroVoteView::ActivityHeroVoteView() : mActivity(GetActivity<ActivityHeroVote>()) {}

void ActivityHeroVoteView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("Heros/mHeroRoot_{0}", mPodium, 3)("mTableView", mOthers);
    node("MySelfItem", mOwnRow)("Bottom/mBtnVote", mVoteButton, &ActivityHeroVoteView::OnClickVote);
}

void ActivityHeroVoteView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mActivity->Changed.Subscribe({this, &ActivityHeroVoteView::RefreshView}).AddTo(Disposables());
    mActivity->LeftSecondsTillNextState.Subscribe({this, &ActivityHeroVoteView::EachSecond}).AddTo(Disposables());
    // Draws what the event already holds, so the page isn't blank while the request below is under
    // way. The reply then redraws it through Changed, which is why the subscription comes first.
    RefreshView();
    mActivity->GetViewData();
}

// The server's result is ready some seconds after the end of the voting.
void ActivityHeroVoteView::RefreshView() {
    constexpr int64_t secondsUntilResult = 11;
    const HeroVoteViewModel& model = mActivity->ViewModel;
    // With an unknown change time IsVoteStage is false, so without the first test an unloaded page
    // would look as if the voting had ended.
    const bool areHidden = model.StageChangeTime == 0 || mActivity->IsVoteStage();
    const int64_t resultTime = model.StageChangeTime + secondsUntilResult;
    // If voting ends at 1000, the result is due at 1011. A redraw at 1005 stores 1011, and one at
    // 1011 stores 0, which means there is nothing left to ask for. An unknown change time gives
    // 11, long past, and so 0 as well.
    mResultTime = TimeHelper::GetWorldTimestampInSec() < resultTime ? resultTime : 0;

    std::vector<HeroVoteRankModel> podium = model.RankList, others;
    // Makes the list as long as the podium: further rows are cut off, and missing ones are filled
    // with default rows, which count as hidden. The loop below can therefore index both lists
    // alike.
    podium.resize(mPodium.size());
    for (size_t i = 0; i < podium.size(); ++i) mPodium[i]->SetData(podium[i], static_cast<int32_t>(i) + 1, areHidden);
    // Takes the rows from the fourth on. With three or fewer, drop leaves nothing and the table is
    // empty.
    std::ranges::copy(model.RankList | std::views::drop(podium.size()), std::back_inserter(others));
    if (mResultTime == 0) std::erase_if(others, IsHidden);  // heroes who stay hidden aren't part of the result
    ShowRows<ActivityHeroVoteItem>(mOthers, others);
    mOwnRow->SetMySelfItem(model.OwnRow());
    ShowButton();
}

void ActivityHeroVoteView::EachSecond() {
    // The label changes from voting to sharing when time runs out, without any reply from the
    // server, so it is checked on each tick.
    ShowButton();
    if (mResultTime == 0 || TimeHelper::GetWorldTimestampInSec() < mResultTime) return;
    // A failed request doesn't fire Changed, so this stays 0 and the next tick doesn't ask again.
    mResultTime = 0;  // once: he would be told each refusal
    mActivity->GetViewData();
}

void ActivityHeroVoteView::ShowButton() {
    mVoteButton->SetButtonText(VoteOrShare(mActivity->IsVoteStage() && !mActivity->ViewModel.HasVoted()));
}

// If he has voted, he shares his hero once more.
void ActivityHeroVoteView::OnClickVote() {
    if (mActivity->ViewModel.HasVoted()) return mActivity->ShareHero(mActivity->ViewModel.VoteHeroId);
    // Asked before the dialog opens, so that he doesn't choose a hero in vain. ShareHero checks it
    // again.
    if (!ActivityHeroVote::CheckSharing()) return;
    const auto onHero = [event = mActivity.Raw()](int32_t heroId) {
        // The stage is read when he confirms, not when the dialog opened, because the voting may
        // end in between.
        if (event->IsVoteStage())
            event->HeroVote(heroId);
        else
            event->ShareHero(heroId);
    };
    ActivityHeroVoteSelectDialog::Open(mActivity->IsVoteStage(), {mActivity, onHero});
}

}  // namespace HeroVote
