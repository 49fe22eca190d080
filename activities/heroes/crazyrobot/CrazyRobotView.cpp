/*
 * Shows the robots in two windows, a grid and a row of pages, which share the activity's data
 * provider. Both request the data when they open and redraw on RobotsChanged; the grid also draws
 * at once what is already known. A click in the grid opens the pages at that robot. The pages keep
 * their own copy of the list, and the arrows and the title follow the page in front.
 */
#include "activities/heroes/crazyrobot/CrazyRobotView.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/heroes/crazyrobot/CrazyRobotCell.h"
#include "activities/heroes/crazyrobot/CrazyRobotOperation.h"
#include "activities/heroes/crazyrobot/CrazyRobots.h"
#include "app/specs/GameHelpSpec.h"
#include "battle/views/CrazyRobot3DView.h"
#include "engine/text/Parse.h"
#include "player/config/DataConfigModel.h"
#include "progression/purchases/PackOffers.h"
#include "progression/tutorial/core/ChapterStep.h"
#include "ui/ViewParts.h"
#include "ui/lists/CenterOnChildTableView.h"

namespace CrazyRobot {

// ---- the pages, one for each robot ----

CrazyRobotView::CrazyRobotView() : mActivity(GetActivity<CrazyRobotOperation>()) {}

// The robot and the tab are set before the request, because ShowRobots reads them when
// RobotsChanged comes.
void CrazyRobotView::Open(const std::string& robotId, RobotTab tab) {
    const auto view = UIManager::CreateActionBarView<CrazyRobotView>();
    view->mFirstRobotId = robotId;
    view->mFirstTab = tab;
    view->mActivity->SendGetData(!view->mActivity->DataProvider->GetAllRobot().empty());
}

void CrazyRobotView::OnCreateProvider() { SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX); }
// "Collect all parts of a robot to activate it. Its bonuses count at..."
void CrazyRobotView::OnCLickedHelpItem() { GameHelpSpec::ShowHelpTips(Lang::GetString(162320)); }

void CrazyRobotView::OnBind(Binder& node) {
    node("mTableView", mPages);
    node("mBtnLeft", mLeftButton, [this] { mPages->SubCurIndex(); });
    node("mBtnRight", mRightButton, [this] { mPages->AddCurIndex(); });
}

void CrazyRobotView::OnInitializeComponent() {
    UIActionBarBaseView::OnInitializeComponent();
    // Both stay hidden until ShowArrows knows how many pages there are.
    mLeftButton->SetActive(false);
    mRightButton->SetActive(false);
    mPages->AddCurIndexChangeActionOut({this, &CrazyRobotView::ShowArrows});
    mActivity->RobotsChanged.Subscribe({this, &CrazyRobotView::ShowRobots}).AddTo(Disposables());
}

// Looks the index up in mRobots, so it answers for the list that is on show. Empty if there is no
// page yet.
std::string CrazyRobotView::FrontRobot() const {
    const int index = mPages->GetCurIndex();
    return index >= 0 && index < std::ssize(mRobots) ? mRobots[index]->RobotId() : "";
}

void CrazyRobotView::ShowRobots() {
    const CrazyRobotDataProvider& robots = *mActivity->DataProvider;
    const bool isFirst = !mFirstRobotId.empty();
    // Has to run before mRobots is replaced, or the old index would be looked up in the new list.
    // Taking the id out of mFirstRobotId makes later calls keep the page that he is looking at.
    const std::string front = isFirst ? std::exchange(mFirstRobotId, "") : FrontRobot();
    mRobots = robots.GetAllRobot();
    // While no robot is displayed in the city, only the page in front stays. With no id at all the
    // list becomes empty and the search below ends the method.
    if (robots.Crdr.empty()) std::erase_if(mRobots, [&](const auto& robot) { return robot->RobotId() != front; });
    ShowRows<CrazyRobotCell>(mPages, mRobots);

    const auto frontRobot = std::ranges::find(mRobots, front, &CrazyRobotModel::RobotId);
    if (frontRobot == mRobots.end()) return;
    const int index = static_cast<int>(frontRobot - mRobots.begin());
    // An ordinary refresh doesn't move the pages. But if the single page at index 0 becomes the
    // third of all robots, its index is 2 and the table has to follow.
    if (isFirst || index != mPages->GetCurIndex()) mPages->SetInitIndex(index);
    // Called directly because the number of pages can change while the index stays the same.
    ShowArrows(index);
    if (isFirst) OnFirstShown(index);
}

void CrazyRobotView::OnFirstShown(int index) {
    if (mFirstTab != AttributesTab) {
        // The table has just been given its index; it has to settle before the page can be looked
        // up.
        mPages->Settle();
        if (const Ptr<CrazyRobotCell> page = RowAt<CrazyRobotCell>(mPages, index)) page->SelectTab(mFirstTab);
    }
    const ChapterStep step("CrazyRobotView");
    if (!step.Area.empty()) ChapterStep::PointAt(*this, [=, this] { return Root()->Find(step.Area); });
    step.Publish("CrazyRobotViewOpen");
}

// With three robots, index 0 shows only the right arrow, 1 both and 2 only the left one; a single
// robot shows none. The check comes first because the table reports indexes of its own accord, and
// mRobots is read with them.
void CrazyRobotView::ShowArrows(int index) {
    if (index < 0 || index >= std::ssize(mRobots)) return;
    mLeftButton->SetActive(index > 0);
    mRightButton->SetActive(index < std::ssize(mRobots) - 1);
    ActionProvider->SetTitle(mRobots[index]->Name());
}

// ---- the grid of all robots ----

namespace {

// A robot in the grid. The displayed one has a line of text at the bottom, the others a button; a
// robot that can be neither activated nor bought has neither.
class CrazyRobotListCell : public UIItem {
public:
    CrazyRobotListCell() : mActivity(GetActivity<CrazyRobotOperation>()) {}

    void Binding(const Ref<CrazyRobotModel>& robot) {
        mModel = robot;
        const bool isDisplayed = IsDisplayed();
        mName->SetText(robot->Name());
        mLevel->SetText(robot->L < 1 ? "" : Format("{0} {1}", Lang::GetString("heroLevel_name"), robot->L));
        mPower->SetText(Lang::GetString(Lang::PowerOf, robot->P));
        // Loads the figure only if the robot differs, so a refresh of the grid doesn't rebuild
        // each of them.
        if (mShownRobotId != robot->RobotId()) mRobot->ShowRobot(robot->RobotId());
        mShownRobotId = robot->RobotId();
        mDisplayedMark->SetActive(isDisplayed);

        const bool isComplete = mActivity->DataProvider->isAllItemUnlock(robot->Nis);
        const std::string text = ButtonText(isComplete);
        mDisplayedHint->SetText(isDisplayed ? text : "");
        mButton->SetActive(!isDisplayed && !text.empty());
        // Blue for what he can do with what he has, green for what leads to a purchase.
        mButton->SetStyle(robot->IsOwned() || isComplete ? ButtonStyleEnum::LargeButtonNormalBlue
                                                         : ButtonStyleEnum::LargeButtonNormalGreen);
        mButton->SetButtonText(text);
    }

    void EndBinding() override {
        UIItem::EndBinding();
        // Forgets the figure, so the next binding shows it anew even for the same robot.
        mShownRobotId.clear();
    }

private:
    // The id alone isn't enough: the robot must also be owned.
    bool IsDisplayed() const { return mModel->IsOwned() && mModel->RobotId() == mActivity->DataProvider->Crdr; }
    // The order matters: a displayed robot is also owned, so it has to be asked about first. Empty
    // text makes Binding hide the button.
    std::string ButtonText(bool isComplete) const {
        if (IsDisplayed()) return Lang::GetString(163471);      // "Guests see it"
        if (mModel->IsOwned()) return Lang::GetString(104249);  // "Change Image"
        if (isComplete) return Lang::GetString("airplane_active");
        return PackOffers::AreOffered() ? Lang::GetString("get_direct") : "";
    }

    void OnBind(Binder& node) override {
        node("", &CrazyRobotListCell::OnClickCell);
        node("mLblName", mName)("mNodePic", mRobot)("mNodePic/mSprSelected", mDisplayedMark);
        node("mLblLv", mLevel)("mLblPower", mPower)("Bottom/mLblBtn", mDisplayedHint);
        node("Bottom/mBtn", mButton, &CrazyRobotListCell::OnClickButton);
    }

    // Goes through the cases in the order of ButtonText. The displayed robot has no button, so an
    // owned one here can only be one to change to.
    void OnClickButton() {
        if (mModel->IsOwned()) return mActivity->SendChangeDispaly(mModel->RobotId());
        if (mActivity->IsRefusedByBase(*mModel)) return;
        if (mActivity->DataProvider->isAllItemUnlock(mModel->Nis)) return mActivity->SendActive(mModel->RobotId());
        // Its page has a button that leads to the packs.
        if (Tuning().Switch.ItemSwitch.GiftPackJumpSwitch) return CrazyRobotView::Open(mModel->RobotId());
        mActivity->OfferPacks(mModel->RobotId());
    }

    void OnClickCell() { CrazyRobotView::Open(mModel->RobotId()); }

    const Ref<CrazyRobotOperation> mActivity;
    Ref<CrazyRobotModel> mModel;
    std::string mShownRobotId;
    Ref<CrazyRobot3DView> mRobot;
    Ref<StyledText> mName, mLevel, mPower, mDisplayedHint;
    Ref<StyledButton> mButton;
    Ref<Node> mDisplayedMark;
};

}  // namespace

CrazyRobotListView::CrazyRobotListView() : mActivity(GetActivity<CrazyRobotOperation>()) {}

void CrazyRobotListView::Open() { UIManager::CreateActionBarView<CrazyRobotListView>(); }

void CrazyRobotListView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(163463));  // "Robots"
}

void CrazyRobotListView::OnBind(Binder& node) { node("mGridTableView", mRobotGrid); }

void CrazyRobotListView::OnInitializeComponent() {
    UIActionBarBaseView::OnInitializeComponent();
    mActivity->RobotsChanged.Subscribe({this, &CrazyRobotListView::RefreshTableView}).AddTo(Disposables());
    RefreshTableView();
    mActivity->SendGetData(!mActivity->DataProvider->GetAllRobot().empty());
}

// Also called when he comes back from a robot's page. If he left that during an upgrade's animation, RobotsChanged
// didn't come.
void CrazyRobotListView::OnShow() {
    UIActionBarBaseView::OnShow();
    // Taking the list out leaves it empty, so an upgrade causes this refresh once and not each
    // time the grid is shown.
    if (!std::exchange(mActivity->DataProvider->LevelUpRobotIdList, {}).empty()) RefreshTableView();
}

void CrazyRobotListView::RefreshTableView() {
    // The rows come first, since the pointer scrolls to one of them.
    ShowRows<CrazyRobotListCell>(mRobotGrid, mActivity->DataProvider->GetAllRobot());
    PointAtChapterTask();
}

void CrazyRobotListView::PointAtChapterTask() {
    const ChapterStep step("CrazyRobotListView");
    const RefList<CrazyRobotModel> robots = mActivity->DataProvider->GetAllRobot();
    // If the robots aren't there yet, the RobotsChanged that brings them leads here again.
    if (!step.IsMeant() || robots.empty()) return;
    const auto robotOfStep = std::ranges::find_if(
        robots, [&](const auto& robot) { return ParseNumber<int32_t>(robot->RobotId()) == step.Selectid; });
    // A step that names no robot in the list points at the first one.
    const int index = robotOfStep == robots.end() ? 0 : static_cast<int>(robotOfStep - robots.begin());
    // A scroll that is still running would carry the grid away from the cell.
    mRobotGrid->StopMovement();
    mRobotGrid->ScrollToCellIndex(index);
    // Keeps the index and not the cell, and looks the cell up when asked, since a refresh can put
    // another one in its place.
    ChapterStep::PointAt(*this, [=, this] { return mRobotGrid->GetCellByIndex(index); });
    step.Publish("CrazyRobotListViewOpen");
}

}  // namespace CrazyRobot
