#pragma once
// An example that serves no type of event. It shows three ways in which a reply can reach a page.

#include "activities/framework/GameActivity.h"
#include "ui/core/UIObject.h"

namespace Demo {

struct MyActivityInfo : ActivityInfo {
    void ParseFrom(const SFSObject& data) override;

    int32_t MyData1 = 0;
    std::string UserName;
};

struct DemoActivityModel {
    void ParseFrom(const SFSObject& data) { data.Take("demoValue", DemoValue); }

    std::string DemoValue;
    int32_t DemoValue2 = 0;  // no reply sets it
};

class DemoActivityDataCtrl : public Counted {
public:
    DemoActivityModel DemoData;

    void DoSomethingWithCommand();
    void DoSomethingWithCommandAndCallback(Callback<bool> callback);
    void DoSomethingWithListener();
    void RegisterOnDataBackListener(Callback<DemoActivityModel> listener) { mOnBackListener = std::move(listener); }
    void UnregisterOnDataBackListener() { mOnBackListener = nullptr; }

private:
    Callback<DemoActivityModel> mOnBackListener;
};

class DemoActivity : public GameActivity<MyActivityInfo> {
public:
    using GameActivity::GameActivity;

    const Ref<DemoActivityDataCtrl> DataCtrl = Make<DemoActivityDataCtrl>();

    void OnActivitySystemInitEnd() override;
    void OnAllSystemInitEnd() override;

private:
    void SendDemoCommand() {}  // a real event asks for its data here
};

// Only a test opens it: the event itself shows the plain page.
class ActivityTestDemoView : public UIItem {
public:
    explicit ActivityTestDemoView(Ref<DemoActivity> activity) : mActivity(std::move(activity)) {}

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnHide() override { mActivity->DataCtrl->UnregisterOnDataBackListener(); }
    void OnButton(int index);
    void OnSomethingBack(bool result);
    void OnReceiveData(const DemoActivityModel& data);

    const Ref<DemoActivity> mActivity;
    RefList<StyledText> mLabels;
    RefList<Node> mButtons;
};

}  // namespace Demo
