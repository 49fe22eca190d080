#pragma once
// Opens, stacks and closes the client's windows:
//
//   Ref<MailReadView> view = UIManager::Instance().CreateActionBarView<MailReadView>();
//   auto alert = UIManager::Instance().CreateCustomAlert<UIAlertYesNo>();
//   alert->Content->SetText(...);
//
// A view whose template is missing is not alive, and stands on no stack.

#include <map>
#include <memory>

#include "ui/alerts/UIAlertView.h"
#include "ui/core/UIStacks.h"

class UIManager : public Counted {
public:
    static UIManager& Instance();
    void OnMade() override;

    // ---- layers, each with a canvas of its own ----
    Ptr<Node> GetRectTransformOfLayer(ViewLayer layer);  // none before the window root stands
    void ReorderCanvas(ViewLayer lowest);                // layers below it aren't drawn; Bottom shows all

    // ---- opening ----
    template <class VIEW>
    Ref<VIEW> CreateView(ViewLayer layer, bool isFullScreen = false, Ptr<KelBaseSystem> owner = nullptr,
                         bool show = true) {
        return Open(Make<VIEW>(), layer, GetRectTransformOfLayer(layer), isFullScreen, owner, show, false);
    }
    template <class VIEW>
    Ref<VIEW> CreateView(Ptr<Node> parent, bool isFullScreen = false, Ptr<KelBaseSystem> owner = nullptr,
                         bool show = true) {
        return Open(Make<VIEW>(), ViewLayer::None, parent, isFullScreen, owner, show, false);
    }
    template <class VIEW>
    Ref<VIEW> CreateActionBarView(ViewLayer layer = ViewLayer::ActionBarView, bool isFullScreen = false,
                                  Ptr<KelBaseSystem> owner = nullptr, bool show = true) {
        return Open(Make<VIEW>(), layer, GetRectTransformOfLayer(layer), isFullScreen, owner, show, true);
    }
    // A body inside an alert that goes with the top view.
    template <class ITEM>
    Ref<UICustomAlert<ITEM>> CreateCustomAlert(ViewLayer layer = ViewLayer::Popup, bool isFullScreen = false,
                                               Ptr<KelBaseSystem> owner = nullptr, bool show = true) {
        return CreateActionBarView<UICustomAlert<ITEM>>(layer, isFullScreen, owner, show);
    }
    template <class ITEM>
    Ref<UICustomAutonomy<ITEM>> CreateCustomAutonomy(ViewLayer layer = ViewLayer::Fixed, bool isFullScreen = false,
                                                     Ptr<KelBaseSystem> owner = nullptr, bool show = true) {
        return CreateActionBarView<UICustomAutonomy<ITEM>>(layer, isFullScreen, owner, show);
    }
    SafeAction<UIView*> OnViewCreate;  // before and after its Init
    SafeAction<UIView*> OnViewClose;

    // ---- closing ----
    bool OnKeyBack();  // whether somebody took the key
    bool TryCloseTopView(int32_t closeType = CloseTypeClickBG);
    void CloseAllView();
    void CloseViewInLayers(const std::vector<ViewLayer>& layers);
    void BackToUIMain(bool autoResume = true);

    // ---- questions ----
    UIActionBarViewManager& ActionBarViewMgr() { return actionBarViews; }
    UIAlertViewManager& AlertViewManager() { return alertViews; }
    UIAutonomyViewManager& AutonomyViewManager() { return autonomyViews; }
    bool IsShowingPopupView() const;
    template <class T>
    Ptr<T> TryGetTopViewAsType() const {
        for (const UIStackManager* stack :
             {static_cast<const UIStackManager*>(&actionBarViews), static_cast<const UIStackManager*>(&alertViews),
              static_cast<const UIStackManager*>(&autonomyViews)})
            if (Ptr<T> top = Cast<T>(stack->PeakTop()); top.WasSet()) return top;
        return nullptr;
    }

    // While it is off, a stack doesn't resume what comes on top.
    bool AutoResume() const { return autoResumeLocks == 0; }
    void LockAutoResume() { ++autoResumeLocks; }
    void UnlockAutoResume() { --autoResumeLocks; }

    void OnViewClosed(const Ref<UIView>& view);  // by the stacks

private:
    template <class VIEW>
    Ref<VIEW> Open(Ref<VIEW> view, ViewLayer layer, Ptr<Node> parent, bool isFullScreen, Ptr<KelBaseSystem> owner,
                   bool show, bool stacked) {
        OpenView(view, layer, parent, isFullScreen, owner, show, stacked);
        return view;
    }
    void OpenView(Ref<UIView> view, ViewLayer layer, Ptr<Node> parent, bool isFullScreen, Ptr<KelBaseSystem> owner,
                  bool show, bool stacked);
    void PushView(const Ref<UIView>& view);
    void PopView(UIView* view);
    UIStackManager* StackOf(const UIView& view);

    std::map<ViewLayer, Ref<Node>> layers;
    UIActionBarViewManager actionBarViews{*this};
    UIAlertViewManager alertViews{*this};
    UIAutonomyViewManager autonomyViews{*this};
    int autoResumeLocks = 0;
};
