/*
 * A small event with its info, its start-up steps and a test page. At start-up an open event
 * queues a request, and the event puts a countdown icon on the main screen. The page reads its
 * first texts from the parsed info. Its buttons then call the event's DataCtrl, each by another of
 * the three ways a reply can take.
 */
#include "activities/framework/demo/DemoActivity.h"

#include "activities/framework/Shortcuts.h"
#include "activities/framework/views/FragmentActivityViewBase.h"
#include "net/NetSystem.h"
#include "ui/ViewParts.h"
#include "ui/richtext/AsTyped.h"

namespace Demo {

void MyActivityInfo::ParseFrom(const SFSObject& data) {
    ActivityInfo::ParseFrom(data);
    data.Take("my_data_1", MyData1).Take("n", UserName);
}

// ---- the event ----

ACTIVITY_MAKER(DemoActivity, FragmentActivityNormalSubView)

void DemoActivity::OnActivitySystemInitEnd() {
    // An event that isn't open at this moment queues nothing.
    if (State() == EnumActivityState::Open)
        Systems().Net()->GetPendingActionMgr().PendingActionInQueue({this, &DemoActivity::SendDemoCommand},
                                                                    /*delayTimeAfterLogin=*/2);
}

void DemoActivity::OnAllSystemInitEnd() {
    GameActivity::OnAllSystemInitEnd();
    const auto icon = Make<CountDownShortcut>(this);
    icon->DisplayIcon = "ui_black_friday_entrance";
    icon->DisplayName = Lang::GetString("black_friday_1");  // "Sale"
    icon->Group = EnumShortcutGroup::Hot;
    icon->OnCountDown = {this, [this] { return LeftSecondsTillNextState.Value(); }};
    // OnCountDown must be set before this, as Tick does nothing without it. The tick gives
    // LeftTimeSeconds its first value before the icon is registered; left at 0, the icon might
    // hide at once.
    icon->Tick();
    Context.CreateShortcut(icon);
}

// ---- a page ----

void ActivityTestDemoView::OnBind(Binder& node) {
    node("Label{0}", mLabels, 3);
    node("Button{0}", mButtons, 3, &ActivityTestDemoView::OnButton);
}

void ActivityTestDemoView::OnInitializeComponent() {
    // DataCtrl holds a single listener, so registering replaces an earlier one. OnHide takes it
    // away again.
    mActivity->DataCtrl->RegisterOnDataBackListener({this, &ActivityTestDemoView::OnReceiveData});
    mLabels[0]->SetText(Format("积分：{0}", mActivity->Info.MyData1));  // "Points: {0}"
    mLabels[1]->SetText("用户：" + AsTyped(mActivity->Info.UserName));  // "User: "
}

void ActivityTestDemoView::OnButton(int index) {
    DemoActivityDataCtrl& data = *mActivity->DataCtrl;
    // This reply goes only into DataCtrl's DemoData, so no label changes.
    if (index == 0) data.DoSomethingWithCommand();
    if (index == 1) data.DoSomethingWithCommandAndCallback({this, &ActivityTestDemoView::OnSomethingBack});
    if (index == 2) data.DoSomethingWithListener();
}

void ActivityTestDemoView::OnSomethingBack(bool result) { mLabels[2]->SetText(result ? "Win" : "Lose"); }

void ActivityTestDemoView::OnReceiveData(const DemoActivityModel& data) {
    mLabels[2]->SetText(Format("Total score is {0}", data.DemoValue2));
}

}  // namespace Demo
