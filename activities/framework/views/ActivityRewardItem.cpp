/*
 * Draws a task's row from its adapter, and runs the list that lets one press be under way at a
 * time. A row remembers its bound task and hands it to the list when pressed. The list passes it
 * to the page's callback and keeps it as mPressed; further claims queue up in mClaims. When the
 * activity's count of requests changes, FreeRow checks whether it is back at zero, sends the next
 * claim and refreshes the rows. SetUp has to come before any press, as it supplies both the
 * callback and the count.
 */
#include "activities/framework/views/ActivityRewardItem.h"

#include "activities/framework/GameActivity.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/text/Parse.h"
#include "ui/ViewParts.h"
#include "ui/controls/ControlItems.h"
#include "ui/effects/ImageExtension.h"
#include "ui/items/ItemCards.h"
#include "ui/style/Amounts.h"

// A claimable task says "Get" and a claimed one "Claimed"; the other three states, even the
// disabled one, share the text for going there.
std::string ActivityRewardItemUtils::DefaultButtonName(EnumActivityRewardItemStatusType type) {
    if (type == EnumActivityRewardItemStatusType::GetType) return Lang::GetString(Lang::Get);
    if (type == EnumActivityRewardItemStatusType::HasGetType) return Lang::GetString("L00005");  // "Claimed"
    return Lang::GetString(Lang::Go);
}

// The default covers EnableType and None, which stand between the claimable tasks at 0 and the
// disabled ones at 2.
int32_t ActivityRewardItemUtils::PlaceInList(EnumActivityRewardItemStatusType type) {
    using enum EnumActivityRewardItemStatusType;
    switch (type) {
        case GetType: return 0;
        case DisableType: return 2;
        case HasGetType: return 3;
        default: return 1;
    }
}

// ---- the row ----

namespace {

// Colours only the number itself: plurals such as {0:second|seconds} need the plain value.
std::string WithColouredValue(std::string text, const std::string& value) {
    // Only the first placeholder found is coloured. The value is already text with its separators,
    // so {0:N0} becomes a plain {0}: "Earn {0:N0}" with "1,500" gives "Earn 1,500" with the number
    // in colour.
    for (const std::string_view placeholder : {"{0}", "{0:N0}"}) {
        const size_t start = text.find(placeholder);
        if (start == text.npos) continue;
        text.replace(start, placeholder.size(), "<color=#B1FFAEFF>{0}</color>");
        break;
    }
    return Format(text, value);
}

}  // namespace

void ActivityRewardItem::OnBind(Binder& node) {
    node("Left/mLblTips", mTip);
    node("Left/mRewards", mRewards);
    node("Right/Progress/mIcon", mIcon);
    node("Right/mLblProgressDesc", mProgressDescription);
    node("Right/Progress/mLblProgressValue", mProgress);
    node("Right/mBtnGet", mButton, &ActivityRewardItem::OnClickButton);
    node("Right/mBtnGet/mBusy", mBusy);
    node("Right/mBtnDiscount", mDiscountButton);
}

void ActivityRewardItem::OnInitializeComponent() {
    // Both buttons share one handler, since ShowButton shows at most one of them.
    mDiscountButton->SetClick({this, &ActivityRewardItem::OnClickButton});
}

// Fills the whole row again from the adapter. IconName, ButtonStyle and IsGrayBefore are read
// here, so a change to them shows only at the next binding.
void ActivityRewardItem::Binding(const Ref<IActivityRewardItemDataAdapter>& data) {
    using enum EnumActivityRewardItemStatusType;
    constexpr float cardSide = 76;
    constexpr size_t maxCards = 5;
    mTask = data;

    std::string tip = data->AdapterTips();
    // Only the value gets separators: the tip's own numbers may be no amounts, such as a year.
    if (const std::string value = Separated(data->AdapterTipsValue()); !value.empty())
        tip = WithColouredValue(tip, value);
    mTip->SetText(tip);
    mTip->SetActive(!tip.empty());
    const std::string progressDescription = data->AdapterProgressDesc();
    mProgressDescription->SetText(progressDescription);
    mProgressDescription->SetActive(!progressDescription.empty());
    mProgress->SetText(Separated(data->AdapterProgressValue()));
    mIcon->SetActive(!IconName.empty());
    if (!IconName.empty()) mIcon->SetSprite(SpriteCollectionManager::GetSprite(IconName));

    const EnumActivityRewardItemStatusType status = data->AdapterStatusType();
    SetLblLvColor(status == GetType || status == HasGetType ? EnumTextStyleColorOverride::Green
                                                            : EnumTextStyleColorOverride::Warning);
    ShowButton(status, data->AdapterButtonName());
    const ItemPresenterInfoList rewards = data->AdapterItemList();
    mRewards->SetActive(!rewards.empty());  // then the tip stands in the middle of the row
    mRewards->SetRewards(rewards, cardSide, maxCards);
}

void ActivityRewardItem::ShowButton(EnumActivityRewardItemStatusType status, const std::string& name) {
    using enum EnumActivityRewardItemStatusType;
    // A binding ends the busy state; whoever wants the row to stay busy calls ShowBusy after it.
    mBusy->SetActive(false);
    mButton->SetStyle(status == GetType ? ButtonStyleEnum::SmallTextButtonYellow : ButtonStyle);
    // None stays pressable as well as EnableType and GetType.
    mButton->SetInteractable(status != DisableType && status != HasGetType);
    // Grey is only a look here: an EnableType button can still be pressed.
    ImageExtension::SetGrayForUI(mButton->BG(), IsGrayBefore && status == EnableType);

    // "3|5" gives 3 as the new price and 5 as the old one. On sale the normal button is hidden,
    // and the discount button shows only for EnableType, so in other states there is no button.
    const std::vector<std::string_view> prices = Split(name, '|');  // daily packs name the new and the old one
    const bool isOnSale = prices.size() >= 2;
    mButton->SetActive(!isOnSale);
    mDiscountButton->SetActive(isOnSale && status == EnableType);
    if (!isOnSale) return mButton->SetButtonText(name);
    mDiscountButton->SetDiscount(std::string(prices[0]));
    mDiscountButton->SetOriginal(std::string(prices[1]));
}

void ActivityRewardItem::ShowBusy() {
    mBusy->SetActive(true);
    mButton->SetInteractable(false);
}

void ActivityRewardItem::OnClickButton() {
    // Comes before the callback, because the list may answer the press by binding the row again,
    // and that must have the last word.
    ShowBusy();
    OnClickActivityRewardItem(Ref(mTask));  // a copy: the click may bind the row to another task
}

void ActivityRewardItem::SetLblLvColor(EnumTextStyleColorOverride color) { mProgress->SetColorOverride(color); }
void ActivityRewardItem::SetBtnGetInteractable(bool interactable) { mButton->SetInteractable(interactable); }

void ActivityRewardItem::HideButton() { mButton->SetActive(false); }

void ActivityRewardItem::SetTitleStr(const std::string& title) {
    if (title.empty()) return;
    mTip->SetText(title);
    mTip->SetActive(true);
}

// ---- the list ----

namespace {

bool IsClaimable(const ActivityTaskList::Task& task) {
    return task->AdapterStatusType() == EnumActivityRewardItemStatusType::GetType;
}

// Some tell only where others say how far he is, such as "Day 3".
std::string NameOf(const ActivityTaskList::Task& task) {
    const std::string tips = task->AdapterTips();
    // The value is appended, not put into the {0}, as this text serves only for comparison. Two
    // tasks "Collect {0}" with goals 10 and 30 thus stay distinct.
    return tips.empty() ? task->AdapterProgressValue() : tips + task->AdapterTipsValue();
}

// A reply may bring all tasks anew.
bool IsSame(const ActivityTaskList::Task& task, const ActivityTaskList::Task& other) {
    return task == other || NameOf(task) == NameOf(other);
}

}  // namespace

void ActivityTaskList::OnBind(Binder& node) { node("", mTable); }

void ActivityTaskList::SetUp(IGameActivity& activity, Callback<Task> onClick) {
    mOnClick = std::move(onClick);
    mRequestsUnderWay = activity.RequestsUnderWay;
    // Runs at each change of the count; FreeRow itself ignores those that leave requests open.
    mRequestsUnderWay.Subscribe({this, &ActivityTaskList::FreeRow}).AddTo(Disposables());
}

void ActivityTaskList::ShowAll(const std::vector<Task>& tasks) {
    // NextClaim looks up queued claims in this latest set.
    mTasks = tasks;
    ShowRows<ActivityRewardItem>(mTable, tasks, [this](ActivityRewardItem& row, const Task& task) {
        // These must be set before Binding, which reads them. AfterBinding comes next so that the
        // page's changes aren't overwritten, and ShowBusy last, as Binding has just ended the busy
        // state.
        row.IconName = IconName;
        row.ButtonStyle = ButtonStyle;
        row.IsGrayBefore = IsGrayBefore;
        row.OnClickActivityRewardItem = Callback<Task>(this, [this, &row](const Task& it) { OnPress(row, it); });
        row.Binding(task);
        AfterBinding(row, task);
        if (IsWaiting(task)) row.ShowBusy();
    });
}

void ActivityTaskList::ScrollToTop() { mTable->ResetScroll(); }

// With nothing under way the press goes out at once. Otherwise a claim is queued and its row stays
// busy from the press, while any other press is dropped.
void ActivityTaskList::OnPress(ActivityRewardItem& row, const Task& task) {
    if (!mPressed) return OnClick(task);
    if (IsClaimable(task)) return mClaims.push_back(task);
    row.Binding(task);  // not taken: it mustn't look as if it waited, too
    AfterBinding(row, task);
}

void ActivityTaskList::OnClick(const Task& task) {
    mOnClick(task);
    mPressed = task;
    // If the count is 0 after the click, the row is freed right here, since no later change would
    // do it. The click may also have closed the page, so the list checks that it is still alive.
    if (IsAlive()) FreeRow();  // a click may send no request
}

void ActivityTaskList::FreeRow() {
    // Goes on only when something was pressed and the last request has ended.
    if (!mPressed || mRequestsUnderWay.Value() > 0) return;
    // Cleared before the next claim goes out, because OnClick sets it again. A claim that sends no
    // request comes straight back here, so the queue drains one by one.
    mPressed = nullptr;
    if (const Task claim = NextClaim()) OnClick(claim);
    if (IsAlive()) mTable->RefreshDisplay();
}

bool ActivityTaskList::IsWaiting(const Task& task) const {
    // Only claimable tasks count: once a reply has marked the pressed one as claimed, it no longer
    // looks busy.
    return IsClaimable(task) && ((mPressed && IsSame(mPressed, task)) ||
                                 std::ranges::any_of(mClaims, [&](const Task& claim) { return IsSame(claim, task); }));
}

// Takes claims in the order of the presses and drops those that can no longer be claimed. Null
// means that none is left.
ActivityTaskList::Task ActivityTaskList::NextClaim() {
    while (!mClaims.empty()) {
        const Task claim = mClaims.front();
        // Removed before it is checked, so each turn shortens the queue and the loop ends.
        mClaims.erase(mClaims.begin());
        // The very same object is preferred; after a reply with new objects the name decides. What
        // is returned is the current object, not the queued one.
        auto now = std::ranges::find(mTasks, claim);
        if (now == mTasks.end())  // of several with one name, those that he has claimed already stand here, too
            now = std::ranges::find_if(mTasks,
                                       [&](const Task& task) { return IsClaimable(task) && IsSame(task, claim); });
        if (now != mTasks.end() && IsClaimable(*now)) return *now;
    }
    return nullptr;
}
