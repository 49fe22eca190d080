#pragma once
// The row of a task or an offer, and the list of them that most events' pages have:
//
//   node("mTableView", mTasks);                            Ref<ActivityTaskList> mTasks, over a `list`
//   mTasks->SetUp(*mActivity, {this, &MyView::OnTask});
//   mTasks->ShowTasks(model.Tasks);                        anything that is an IActivityRewardItemDataAdapter
//
// Tasks with a goal, missions and what their buttons do are in activities/common/tasks/ActivityTask.h.

#include "engine/core/Sort.h"
#include "ui/core/UIObject.h"
#include "ui/items/ItemPresenterInfo.h"
#include "ui/style/StyleIds.h"

class DiscountNumberBtn;
class IGameActivity;
class RewardCardRow;

enum class EnumActivityRewardItemStatusType {
    None = 0,         // not known: its button leads to the task
    GetType = 1,      // he can claim it
    DisableType = 2,  // nothing can be done yet
    EnableType = 3,   // a press does something else: go, buy, say when it comes
    HasGetType = 4,   // he has claimed it
};

namespace ActivityRewardItemUtils {
std::string DefaultButtonName(EnumActivityRewardItemStatusType type);
int32_t PlaceInList(EnumActivityRewardItemStatusType type);  // what can be claimed comes first, what was claimed last
}  // namespace ActivityRewardItemUtils

// What a row shows. Its strings are texts, not their keys.
class IActivityRewardItemDataAdapter : public virtual Counted {
public:
    virtual std::string AdapterTips() const = 0;                     // what to do; its {0} stays
    virtual std::string AdapterTipsValue() const { return ""; }      // for that {0}
    virtual std::string AdapterProgressDesc() const { return ""; }   // "Progress"
    virtual std::string AdapterProgressValue() const { return ""; }  // "3/10"
    virtual std::string AdapterButtonName() const {                  // in a sale: "new price|old price"
        return ActivityRewardItemUtils::DefaultButtonName(AdapterStatusType());
    }
    virtual EnumActivityRewardItemStatusType AdapterStatusType() const = 0;
    virtual ItemPresenterInfoList AdapterItemList() const = 0;
};

// What can be claimed comes first, and what was claimed last. Equal ones keep their order, or are sorted by a key:
// ClaimableFirst(levels, &LevelModel::NeedLevel).
template <class TASK, class KEY = std::nullptr_t>
RefList<TASK> ClaimableFirst(RefList<TASK> tasks, KEY key = nullptr) {
    SortByKey(tasks, [&](const Ref<TASK>& task) {
        const int32_t place = ActivityRewardItemUtils::PlaceInList(task->AdapterStatusType());
        if constexpr (std::is_null_pointer_v<KEY>)
            return place;
        else
            return std::pair(place, std::invoke(key, *task));
    });
    return tasks;
}

class ActivityRewardItem : public UIItem {
public:
    // ---- before the binding ----
    // After a press the row is busy until it is bound again.
    Callback<Ref<IActivityRewardItemDataAdapter>> OnClickActivityRewardItem;
    ButtonStyleEnum ButtonStyle = ButtonStyleEnum::SmallTextButtonBlue;  // unless it can be claimed
    std::string IconName;                                                // before the progress
    bool IsGrayBefore = false;

    void Binding(const Ref<IActivityRewardItemDataAdapter>& data);

    // ---- after it ----
    void SetLblLvColor(EnumTextStyleColorOverride color);  // of the progress
    void SetTitleStr(const std::string& title);            // replaces the tip, unless it is empty
    void SetBtnGetInteractable(bool interactable);
    void ShowBusy();
    void HideButton();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowButton(EnumActivityRewardItemStatusType status, const std::string& name);
    void OnClickButton();

    Ref<StyledText> mTip, mProgressDescription, mProgress;
    Ref<AdvancedImage> mIcon;
    Ref<StyledButton> mButton;
    Ref<Node> mBusy;
    Ref<DiscountNumberBtn> mDiscountButton;
    Ref<RewardCardRow> mRewards;
    Ref<IActivityRewardItemDataAdapter> mTask;
};

// A pressed row is busy while the event has a request under way, and is free again however that ends. What else he
// claims meanwhile is busy, too, and sent after that.
class ActivityTaskList : public UIItem {
public:
    using Task = Ref<IActivityRewardItemDataAdapter>;

    std::string IconName;
    ButtonStyleEnum ButtonStyle = ButtonStyleEnum::SmallTextButtonBlue;
    bool IsGrayBefore = false;  // for rewards of days: until one can be claimed, a press only says when to come
    Callback<ActivityRewardItem&, Task> AfterBinding;

    void SetUp(IGameActivity& activity, Callback<Task> onClick);
    template <class TASK>
    void ShowTasks(const RefList<TASK>& tasks) {
        ShowAll({tasks.begin(), tasks.end()});
    }
    void ScrollToTop();  // when it shows other tasks; else the list keeps its place

private:
    void OnBind(Binder& node) override;
    void ShowAll(const std::vector<Task>& tasks);
    void OnPress(ActivityRewardItem& row, const Task& task);
    void OnClick(const Task& task);
    void FreeRow();
    bool IsWaiting(const Task& task) const;
    Task NextClaim();

    Ref<TableView> mTable;
    Callback<Task> mOnClick;
    ReactiveProperty<int32_t> mRequestsUnderWay;
    std::vector<Task> mTasks;
    Task mPressed;              // what has been under way since
    std::vector<Task> mClaims;  // what he has claimed meanwhile
};
