/*
 * Draws the collection page and the alerts that explain a piece. Opening the page requests the
 * panel; PanelChanged names the tabs and shows the first, and each tab change redraws pieces, bar
 * and announcement from the event's data. Claims go back to the event, whose RewardTaken redraws
 * the bar alone. The same cell class serves both the page and the alert.
 */
#include "activities/games/halloweencollection/HalloweenCollectionView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/rewards/RewardBar.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/games/halloweencollection/HalloweenCollectionActivity.h"
#include "config/general/EventTables.h"
#include "ui/ViewParts.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/effects/ImageExtension.h"
#include "ui/windows/RewardLists.h"

namespace HalloweenCollection {

namespace {

using Piece = Ref<HalloweenCollectionTaskModel>;

// None for a piece that this client's tables don't know.
Ptr<const Halloweencollection01ConfigLine> RowOf(int32_t tab, const Piece& piece) {
    // Each tab has a table of its own, and a piece's Pos is the key in it, so the same Pos means
    // different pieces in different tabs.
    switch (tab) {
        case 0: return Halloweencollection01Config::GetDataById(piece->Pos);
        case 1: return Halloweencollection02Config::GetDataById(piece->Pos);
        case 2: return Halloweencollection03Config::GetDataById(piece->Pos);
        default: return nullptr;
    }
}

class HalloweenCollectionCell : public UIItem {
public:
    Callback<> OnClick;

    void SetData(int32_t tab, const Piece& piece) {
        // The row may be null, and then the cell gets an empty picture but still shows whether the
        // piece is complete.
        const auto row = RowOf(tab, piece);
        mPicture->SetHotImageId(row ? std::string(row->Pic) : "");
        // The same condition drives both signs: an incomplete piece is gray and unlit.
        ImageExtension::SetGrayForUI(mPicture->GetNode(), !piece->Complete());
        mLight->SetActive(piece->Complete());
    }

private:
    void OnBind(Binder& node) override {
        // The press goes through a lambda, so OnClick is read at the moment of the press and may
        // be set after binding.
        node("Bg", [this] { OnClick(); })("Bg/mLight", mLight)("Bg/Content", mPicture);
    }

    Ref<Node> mLight;
    Ref<UIHotImage> mPicture;
};

// Explains a piece of the collection: what it is, and how the player gets it, or that he has it.
class HalloweenCollectionTipView : public UIAlertBody {
public:
    static void Open(int32_t tab, const Piece& piece) {
        const auto view = Show(tab, piece);
        const auto row = RowOf(tab, piece);
        view->mTitle->SetText(row ? Lang::GetString(row->Name) : "");
        view->mUpperText->SetText(row ? Lang::GetString(row->Des) : "");
        view->mLowerText->SetText(Lang::GetString(166033) + piece->AdapterTips());  // "To find it: "
        view->mCount->SetText(piece->AdapterProgressValue());
        // Green stands for a complete piece, the warning color for one that is still missing.
        view->mCount->SetColorOverride(piece->Complete() ? EnumTextStyleColorOverride::Green
                                                         : EnumTextStyleColorOverride::Warning);
    }
    // Announces a piece without its task. A press on the picture opens the full explanation, and
    // the lambda holds its own reference to the piece, so a new panel can't take it away
    // meanwhile.
    static void OpenNew(int32_t tab, const Piece& piece) {
        const auto view = Show(tab, piece, [tab, piece] { Open(tab, piece); });
        const auto row = RowOf(tab, piece);
        view->mTitle->SetText(Lang::GetString(165933));      // "A new piece!"
        view->mUpperText->SetText(Lang::GetString(165934));  // "You have found a piece of the collection:"
        view->mLowerText->SetText(row ? Lang::GetString(row->Name) : "");
        // The count node is hidden because an announced piece is complete, and progress would say
        // nothing new.
        view->mCount->SetActive(false);
    }

private:
    // Opens the alert with the piece's picture in it and leaves the texts to the caller. Open
    // passes no onPiece, as its alert already is the explanation.
    static Ref<HalloweenCollectionTipView> Show(int32_t tab, const Piece& piece, Callback<> onPiece = {}) {
        const auto view = OpenAlert<HalloweenCollectionTipView>();
        const auto cell = view->AddSubitemToNode<HalloweenCollectionCell>(view->mPieceParent);
        cell->OnClick = std::move(onPiece);
        cell->SetData(tab, piece);
        return view;
    }
    void OnBind(Binder& node) override {
        node("Title/txt_Title", mTitle)("IconNode", mPieceParent);
        node("Des1", mUpperText)("Des2", mLowerText)("Count", mCount);
    }

    Ref<StyledText> mTitle, mUpperText, mLowerText, mCount;
    Ref<Node> mPieceParent;
};

}  // namespace

HalloweenCollectionView::HalloweenCollectionView() : mActivity(GetActivity<HalloweenCollectionActivity>()) {}

void HalloweenCollectionView::Open() { UIManager::CreateActionBarView<HalloweenCollectionView>(); }

void HalloweenCollectionView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(165862));  // "Halloween Collection"
}

void HalloweenCollectionView::OnBind(Binder& node) {
    node("TimeNode", mTime)("Tab", mTabs)("Des1", mDescription)("Points", mPoints)("mPieces", mPieces);
}

void HalloweenCollectionView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    // "Tab 1", "Tab 2", "Tab 3"
    mTabs->InitTabs({Lang::GetString(165863), Lang::GetString(165864), Lang::GetString(165865)});
    mTabs->onTabChanged.AddListener({this, &HalloweenCollectionView::ShowTab});
    mActivity->PanelChanged.Subscribe({this, &HalloweenCollectionView::ShowTabs}).AddTo(Disposables());
    mActivity->RewardTaken.Subscribe({this, &HalloweenCollectionView::ShowRewards}).AddTo(Disposables());
    // The request goes out last, when the listeners for its reply are in place. Until then GetTab
    // gives null and the page stays empty.
    mActivity->SendHalloweenCollectionPanelCmd();
}

// Runs for each panel reply and starts over at the first tab, whichever was selected.
void HalloweenCollectionView::ShowTabs() {
    for (int32_t tab = 0; tab < static_cast<int32_t>(mTabs->TabCount()); ++tab) {
        const Ptr<HalloweenCollectionTabModel> model = mActivity->GetTab(tab);
        // A tab that the server didn't send loses its placeholder name.
        mTabs->SetTab(tab, model ? model->TabDes : "");
    }
    // The callback is held back because ShowTab is called right below; with it, the tab would be
    // drawn twice.
    mTabs->SetSelectTab(0, /*sendCallback=*/false);
    ShowTab(0);
}

// A missing tab is drawn as an empty one, which also clears what the previous tab left behind.
void HalloweenCollectionView::ShowTab(int32_t index) {
    constexpr size_t maxPieces = 9;
    const Ptr<HalloweenCollectionTabModel> tab = mActivity->GetTab(index);
    mDescription->SetText(tab ? tab->Des : "");
    // This is a copy of the list, so cutting it to nine below leaves the event's own list whole.
    RefList<HalloweenCollectionTaskModel> pieces = tab ? tab->TaskList : RefList<HalloweenCollectionTaskModel>();
    if (pieces.size() > maxPieces) pieces.resize(maxPieces);
    ShowItems<HalloweenCollectionCell>(mPieces, pieces, [index](HalloweenCollectionCell& cell, const Piece& piece) {
        // The index is captured with the piece, since the alert needs it to choose the table.
        cell.OnClick = [index, piece] { HalloweenCollectionTipView::Open(index, piece); };
        cell.SetData(index, piece);
    });
    // Both calls read the selected index from mTabs and not from the parameter, so the selection
    // must already be changed when ShowTab runs.
    ShowRewards();
    ShowNewPiece();
}

// The bar reaches to the last reward that the score is enough for.
void HalloweenCollectionView::ShowRewards() {
    const int32_t index = mTabs->SelectedIndex();
    const Ptr<HalloweenCollectionTabModel> tab = mActivity->GetTab(index);
    // Clears the bar, so that no marks of another tab remain.
    if (!tab) return mPoints->ShowMarks(0, {}, 0);
    std::vector<RewardBarMark> marks;
    double fill = 0;
    for (const Ref<HalloweenCollectionRewardModel>& reward : tab->RewardList) {
        // Relies on RewardList being sorted: its last entry gets the big icon.
        const char* size = reward == tab->RewardList.back() ? "_Big" : "";
        // The glow marks a reward that can be claimed now; it goes out once the reward is taken,
        // even though the score still suffices.
        const char* glow = reward->CanGetReward(tab->Score) ? "_1" : "";
        marks.push_back({.Goal = reward->NeedScore,
                         .Icon = Format("HalloweenCollectionRewardItem{0}{1}{2}", index, size, glow),
                         .IsClaimed = reward->GetReward,
                         .OnClick = {this, [this, reward] { OnClickReward(*reward); }}});
        // The marks count as evenly spaced, whatever their goals. With goals of 10, 30 and 60 and
        // a score of 35, the second mark is the last one reached, so fill is 2 / 3. Below the
        // first goal it stays 0.
        if (tab->Score >= reward->NeedScore) fill = static_cast<double>(marks.size()) / tab->RewardList.size();
    }
    mPoints->ShowMarks(tab->Score, marks, fill);
}

// A press claims a reward that is ready. For one that is taken or not yet reached it lists the
// contents instead.
void HalloweenCollectionView::OnClickReward(const HalloweenCollectionRewardModel& reward) {
    const int32_t index = mTabs->SelectedIndex();
    const Ptr<HalloweenCollectionTabModel> tab = mActivity->GetTab(index);
    if (tab && reward.CanGetReward(tab->Score))
        mActivity->SendHalloweenCollectionScoreRewardCmd(index, reward.Id);
    else
        RewardListCommon::Open(Lang::GetString("activity_event_rewards_title"), reward.Rewards);
}

// Each time the page is opened, a tab shows one new piece. The others wait for the next time.
void HalloweenCollectionView::ShowNewPiece() {
    const int32_t index = mTabs->SelectedIndex();
    const Ptr<HalloweenCollectionTabModel> tab = mActivity->GetTab(index);
    // A missing tab returns before the insert, so it isn't counted as checked. An existing one is
    // counted even when it has nothing new, and later redraws of this page won't announce anything
    // there.
    if (!tab || !mCheckedTabs.insert(index).second) return;
    const Ptr<HalloweenCollectionTaskModel> piece = tab->FirstNewPiece();
    if (!piece) return;
    // This clears only the event's memory. The piece itself stays new in TaskList until the next
    // panel, and mCheckedTabs is what keeps it from being announced twice.
    mActivity->MarkAsSeen(*piece);
    HalloweenCollectionTipView::OpenNew(index, piece);
}

}  // namespace HalloweenCollection
