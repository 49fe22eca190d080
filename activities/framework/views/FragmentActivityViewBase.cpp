/*
 * The window that shows a group of events as tabs, with the chosen event's page below. The ways in
 * list the group first and then call OpenOn, which makes the page, the title and the tabs.
 * mChosenEntry is the selected tab and mShownEntry the event whose page was last made; after a
 * click on a tab they differ until the next frame. A page may set a question through
 * AskBeforeLeaving, which then holds back clicks on tabs and the back key until he confirms.
 */
#include "activities/framework/views/FragmentActivityViewBase.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/framework/GameActivity.h"
#include "config/general/EventTables.h"
#include "engine/anim/Tween.h"
#include "engine/time/Timer.h"
#include "engine/ui/layout/Layout.h"
#include "login/legal/JpLawViews.h"
#include "player/config/DataConfigModel.h"
#include "ui/ViewParts.h"
#include "ui/alerts/UIYesNoAlert.h"

namespace {

// A tab with its event's name, icon and red dot.
class FragmentActivityListCell : public UIItem {
public:
    Callback<> OnClick;

    void Binding(const ActivityInfo& entry, bool selected) {
        mName->SetText(entry.DisplayName());
        mIcon->SetHotImageId(entry.DisplayIcon());
        mSelected->SetActive(selected);
        // The selected tab shows no red dot. The selection is fixed at the binding, so the tabs
        // must be bound again when it changes. The subscription ends with the binding, so a reused
        // tab doesn't follow its former event.
        entry.Bulb.Subscribe({this, [this, selected](bool on) { mRedDot->SetActive(on && !selected); }})
            .AddTo(WhileBound());
    }

private:
    void OnBind(Binder& node) override {
        node("", [this] { OnClick(); });
        node("mSelected", mSelected);
        node("mIcon", mIcon);
        node("mLblName", mName);
        node("mRedDot", mRedDot);
    }

    Ref<Node> mSelected, mRedDot;
    Ref<UIHotImage> mIcon;
    Ref<StyledText> mName;
};

// Empty where the pages, or the code that opens the frame, set the title.
std::string GroupTitle(EnumActivityDisplayGroup group) {
    switch (group) {
        case EnumActivityDisplayGroup::Activity: return Lang::GetString(133000);           // "Events"
        case EnumActivityDisplayGroup::Welfare: return Lang::GetString(163627);            // "Benefits"
        case EnumActivityDisplayGroup::Special: return Lang::GetString("link_recruit_1");  // "Special Events"
        case EnumActivityDisplayGroup::Reflux: return Lang::GetString(165724);             // "Welcome Back"
        case EnumActivityDisplayGroup::Christmas: return Lang::GetString("Christmas2020_season_title");
        case EnumActivityDisplayGroup::Halloween2020: return Lang::GetString("Newyear2021_season_title");
        case EnumActivityDisplayGroup::Spring2021: return Lang::GetString("spring2021_season_title");
        case EnumActivityDisplayGroup::Anniversary:
            return Tuning().Switch.ClientSwitches.AnniversaryCn ? Lang::GetString("3rdAnniversay_cn")
                                                                : Lang::GetString("4rdAnniversay");
        // OpenOn leaves the title alone when it gets an empty one.
        default: return "";
    }
}

}  // namespace

void FragmentActivityViewBase::OnBind(Binder& node) {
    node("Top/mTabs", mTabs)("Top/mEarlierTabs", mEarlierTabs)("Top/mLaterTabs", mLaterTabs);
    node("Center", mCenter);
    node("Center/mLblEmpty", mEmptyHint);
    node("Center/mFailed", mFailed);
    node("Center/mFailed/mBtnAgain", [this] { OpenAnew(); });
    node("mJapanLaw", mJapanLaw);
}

void FragmentActivityViewBase::OnInitializeComponent() {
    mTabs->Changed.AddListener({this, [this](Vector2) { ShowEdges(); }});
    mJapanLaw->SetActive(UIJapanLaw::Condition());
    if (UIJapanLaw::Condition()) AddSubitemToNode<UIJapanLaw>(mJapanLaw);
}

void FragmentActivityViewBase::OnResume() {
    UIActionBarBaseView::OnResume();
    if (mSubView) mSubView->OnReset();  // it is seen again
}

void FragmentActivityViewBase::SetData(ActivityInfo& entry) {
    // Comes first, because OpenOn takes the title from mGroup and the tabs from mEntries.
    ListGroup(entry.DisplayGroup);
    OpenOn(&entry);
}

void FragmentActivityViewBase::ShowDefault(EnumActivityDisplayGroup group) {
    ListGroup(group);
    // An empty group gives a null entry: no page is made, and OpenOn shows the hint instead.
    OpenOn(mEntries.empty() ? nullptr : mEntries.front());
    Systems().Activity()->OnViewOpen(group);
}

void FragmentActivityViewBase::SwitchToActivity(EnumActivityEventType type) {
    // Searches only the group listed now; a type from another group changes nothing.
    const auto found = std::ranges::find(mEntries, type, &ActivityInfo::ActivityType);
    if (found != mEntries.end()) OpenOn(*found);
}

void FragmentActivityViewBase::ListGroup(EnumActivityDisplayGroup group) {
    mGroup = group;
    mEntries = Systems().Activity()->DataProvider().GetActivityEntryList(group);
}

void FragmentActivityViewBase::OpenOn(const Ref<ActivityInfo>& entry) {
    // Goes before ShowTabs, as it sets mChosenEntry, by which the tabs know which of them is
    // selected.
    ShowPageOf(entry);
    if (!IsAlive()) return;  // the page of an event that is over may close all windows
    if (const std::string title = GroupTitle(mGroup); !title.empty()) SetActionTitle(title);
    mEmptyHint->SetActive(!mShownEntry);
    ShowTabs();
    ShowEventSchedule();
    Layout::Rebuild(Root());  // a new window has no width yet
    ScrollToTab(entry, /*isGliding=*/false);
    ShowEdges();
}

// To the middle, between its neighbours.
void FragmentActivityViewBase::ScrollToTab(const Ref<ActivityInfo>& entry, bool isGliding) {
    constexpr double glideSeconds = 0.25;
    const auto found = std::ranges::find(mEntries, entry);
    // An entry that isn't in the list, or a null one, scrolls to the first tab.
    const int index = found == mEntries.end() ? 0 : static_cast<int>(found - mEntries.begin());
    // Ends an earlier glide and any momentum, which would pull against the new position.
    Tween::KillAll(mTabs);
    mTabs->StopMovement();
    if (!isGliding) mTabs->ScrollToCellIndex(index);  // makes the tabs there at once, unlike setContentOffset
    const float middle = (mTabs->GetOffsetFromIndex(index).x + mTabs->GetOffsetFromIndex(index + 1).x) / 2;
    const float viewWidth = mTabs->getViewportSize().x;
    // Tabs narrower than the view would give a negative limit, and std::clamp needs its upper
    // bound not to be below the lower.
    const float maxOffset = std::max(mTabs->getContentSize().x - viewWidth, 0.0f);
    // A tab from 300 to 400 has its middle at 350, so a view 200 wide starts at 250. If the
    // content is only 420 wide, the limit of 220 applies and the tab stands right of the middle.
    const float offset = std::clamp(middle - viewWidth / 2, 0.0f, maxOffset);
    if (!isGliding) return mTabs->setContentOffset({offset, 0});
    const auto follow = [this](float x) {
        // While he drags the tabs himself, the glide doesn't move them.
        if (!mTabs->IsDragging()) mTabs->setContentOffset({x, 0});
    };
    Tween::Value<float>(mTabs, mTabs->getContentOffset().x, offset, glideSeconds, {this, follow});
}

// An arrow at each end that has more tabs.
void FragmentActivityViewBase::ShowEdges() {
    constexpr float least = 8;
    mEarlierTabs->SetActive(!mTabs->IsContentTop(least));
    mLaterTabs->SetActive(!mTabs->IsContentBottom(-least));
}

void FragmentActivityViewBase::ShowPageOf(const Ref<ActivityInfo>& entry) {
    // The same event again keeps its page and whatever state that has.
    if (!entry || entry == mShownEntry) return;
    mShownEntry = mChosenEntry = entry;
    mFailed->SetActive(false);
    // The question belonged to the page that goes now.
    mQuestion.clear();
    mSubView = nullptr;
    RemoveSubitemsFromNode(mCenter);
    // An entry may outlive its event; then the centre stays empty.
    const Ptr<IGameActivity> activity = entry->Activity.Lock();
    if (!activity) return;
    BeginPage();
    mSubView = activity->ShowPage(*this, mCenter);
    // The table's row has the safe bounds of the page's first tab; other tabs set theirs with SetSafeBound.
    if (const auto row = entry->Config()) ActionProvider->SetShowSafeBound(static_cast<EShowSafeBound>(row->Safebound));
}

// A page isn't shown half empty.
Callback<> FragmentActivityViewBase::OnPageFailed() {
    mFailed->SetActive(true);
    // mSubView is still null while ShowPage runs, so a failure reported that early gets no
    // callback to bring the page back.
    if (!mSubView) return nullptr;
    mSubView->Hide();
    const auto showPage = [this] {
        mFailed->SetActive(false);
        mSubView->Show();
    };
    // The page is named as the owner, not the frame, since the callback is about this page and
    // mSubView may hold another one later.
    return {mSubView, showPage};
}

// exchange clears mShownEntry first, or ShowPageOf would take the entry for the one already shown
// and return. The old entry lives on as a temporary for the call.
void FragmentActivityViewBase::OpenAnew() { ShowPageOf(std::exchange(mShownEntry, nullptr)); }

// The tab changes at once, the page a frame later: making a large one may take a moment.
void FragmentActivityViewBase::OnClickTab(const Ref<ActivityInfo>& entry) {
    // Compares with the chosen tab, not the shown page, so a second press before the page has
    // changed does nothing.
    if (entry == mChosenEntry) return;
    const auto open = [this, entry] {
        mChosenEntry = entry;
        mTabs->RefreshDisplay();
        ScrollToTab(entry, /*isGliding=*/true);
        mOpening = Timer::NextFrame({this, [this, entry] { ShowPageOf(entry); }});
    };
    LeavePage({this, open});
}

// Without a question it leaves at once; otherwise the step is handed to the alert as its
// confirmation.
void FragmentActivityViewBase::LeavePage(Callback<> leave) {
    if (mQuestion.empty()) return leave();
    mAskingNow = UIManager::CreateConfirmAndCancelAlert(mQuestion, std::move(leave));
}

void FragmentActivityViewBase::AskBeforeLeaving(const std::string& question) {
    mQuestion = question;
    const Ref<UIYesNoAlert> asking = mAskingNow.Lock();
    // When the question is withdrawn, an alert that still asks it is closed, too.
    if (question.empty() && asking) asking->Close();
}

bool FragmentActivityViewBase::OnKeyBack() {
    LeavePage({this, [this] { UIActionBarBaseView::OnKeyBack(); }});
    // True even while the question is still open: the base's handler runs only once leaving goes
    // ahead.
    return true;
}

void FragmentActivityViewBase::ShowTabs() {
    auto bind = [this](FragmentActivityListCell& tab, const Ref<ActivityInfo>& entry) {
        // Uses the chosen entry, so the tab can change a frame before the page does.
        tab.Binding(*entry, entry == mChosenEntry);
        tab.OnClick = {this, [this, entry] { OnClickTab(entry); }};
    };
    ShowRows<FragmentActivityListCell>(mTabs, mEntries, bind);
}

void FragmentActivityViewBase::ShowEventSchedule() {
    if (mGroup != EnumActivityDisplayGroup::Activity && mGroup != EnumActivityDisplayGroup::Welfare) return;
    if (!IsActivityOpen(EnumActivityEventType::kEventTypeEventSchedule)) return;
    // OpenOn may run several times in one window; removing the button first keeps it from being
    // added twice.
    ActionProvider->RemoveActionItem(EButtonType::EventSchedule);
    ActionProvider->AddActionItem(EBtnAnchorType::enRight, EButtonType::EventSchedule);
}

void SetActivityTitle(UIContainer& frame, const std::string& title) {
    // The cast gives null for a container of another type, and the title is then left as it is.
    if (const auto view = Cast<FragmentActivityViewBase>(Ptr<UIContainer>(&frame))) view->SetActionTitle(title);
}

void GuardRunningGame(const IGameActivity& activity, bool isRunning) {
    // An empty text, when the game ends, withdraws the question and closes an alert that is still
    // asking.
    if (const auto view = Cast<FragmentActivityViewBase>(activity.Container()))
        view->AskBeforeLeaving(isRunning ? Lang::GetString("leave_running_game") : "");
}

void FragmentActivityNormalSubView::OnBind(Binder& node) { node("mLblTitle", mTitle); }
void FragmentActivityNormalSubView::SetData(const std::string& titleName) { mTitle->SetText(titleName); }
