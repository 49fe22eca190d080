#pragma once
// Opens, stacks and closes the client's windows:
//
//   Ref<MailReadView> view = UIManager::CreateActionBarView<MailReadView>();
//   OpenAlert<CommonObjectTipView>()->ShowView(...);                                  a window around a body
//   UIManager::CreateConfirmAndCancelAlert(question, {this, &MailReadView::Delete});  one that is ready-made
//   ToastOf("ladder_no_team");                                                        from ui/alerts/ToastOf.h
//
// A view whose template is missing is not alive, and stands on no stack.

#include <map>
#include <memory>

#include "ui/alerts/UIAlertBody.h"
#include "ui/controls/IconType.h"
#include "ui/core/UIStacks.h"

enum class EnumCloudView;
class CloudAnimView;
class CommonBuyItemSpaceView;
class CommonObjectTipView;
class CurrencyConfirmAlert;
class ItemPresenterAdorner;
class ItemPresenterInfo;
class QueueInfo;
class ToastView;
class ToolNumSelectItem;
class UIActionBarBaseView;
class UIGetRewardsAlert;
class UILoginAutoPopManager;
class UIRewardListAlert;
class UIRewardShowAlert;
class UISnapshotView;
class UITimeWithDesAlert;
class UIYesNoAlert;
class WaitingInterface;
enum class EnumItemPresenterAdornerCategory;
enum class SystemStatus;

// Published after a view with the top bar was opened.
struct UIMgrMsg {
    static constexpr const char* MSG_ActionBarViewCreated = "ActionBarViewCreated";
    std::string Msg;
};

class UIManager : public Counted {
public:
    void OnMade() override;

    // ---- layers, each with a canvas of its own ----
    static Ptr<Node> GetRectTransformOfLayer(ViewLayer layer);  // none before the window root stands
    static void ReorderCanvas(ViewLayer lowest);                // layers below it aren't drawn; Bottom shows all

    // ---- opening ----
    // isFullScreen only stops the layers behind from being drawn.
    template <class VIEW>
    static Ref<VIEW> CreateView(ViewLayer layer, bool isFullScreen = false, bool show = true) {
        return Open(Make<VIEW>(), layer, GetRectTransformOfLayer(layer), isFullScreen, show, /*stacked=*/false);
    }
    template <class VIEW>
    static Ref<VIEW> CreateView(Ptr<Node> parent, bool isFullScreen = false, bool show = true) {
        return Open(Make<VIEW>(), ViewLayer::None, parent, isFullScreen, show, /*stacked=*/false);
    }
    template <class VIEW>
    static Ref<VIEW> CreateActionBarView(ViewLayer layer = ViewLayer::ActionBarView, bool isFullScreen = false,
                                         bool show = true) {
        return Open(Make<VIEW>(), layer, GetRectTransformOfLayer(layer), isFullScreen, show, /*stacked=*/true);
    }
    static void OpenAlertView(const Ref<UIAlertView>& alert, const AlertPlace& place);  // for OpenAlert
    // Like OpenAlert, but returns the window. The alert closes with the top view.
    template <class ITEM>
    static Ref<UICustomAlert<ITEM>> CreateCustomAlert(ViewLayer layer = ViewLayer::Popup, bool isFullScreen = false,
                                                      bool show = true) {
        return CreateAccompanyAlert<ITEM>(GetTopActionBarView(), layer, isFullScreen, show);
    }
    // One that closes with another view; none: with no view at all.
    template <class ITEM>
    static Ref<UICustomAlert<ITEM>> CreateAccompanyAlert(Ptr<UIActionBarBaseView> view,
                                                         ViewLayer layer = ViewLayer::Popup, bool isFullScreen = false,
                                                         bool show = true) {
        auto alert = CreateActionBarView<UICustomAlert<ITEM>>(layer, isFullScreen, show);
        Accompany(view, alert);
        return alert;
    }
    template <class ITEM>
    static Ref<UICustomAutonomy<ITEM>> CreateCustomAutonomy(ViewLayer layer = ViewLayer::Fixed,
                                                            bool isFullScreen = false, bool show = true) {
        return CreateActionBarView<UICustomAutonomy<ITEM>>(layer, isFullScreen, show);
    }
    static SafeAction<UIView*>& OnViewCreate();  // before and after its Init; nobody listens to it so far
    static SafeAction<UIView*>& OnViewClose();

    // ---- closing ----
    static bool OnKeyBack();                                            // true: something has handled the key
    static bool TryCloseTopView(int32_t closeType = CloseTypeClickBG);  // false: nothing is open
    static void CloseAllView();
    static void CloseViewInLayers(const std::vector<ViewLayer>& layers);
    static void BackToUIMain(bool autoResume = true);
    static void ResetWhenLogin(bool keepMainUI);

    // ---- while the player waits ----
    // Covers the screen with clouds until the exit; every kind looks the same. Both return their duration, and call
    // back exactly once.
    static float ShowEnterTransactionCloudAnim(Callback<> onComplete = nullptr, EnumCloudView kind = {});
    static float PlayExitTransactionAnimWithAutoClose(Callback<> onComplete = nullptr);
    static bool IsInTransaction();  // whether the clouds are there
    // Freezes the picture during a move to another server, until a scene was entered or CloseSnapshotView.
    static void ShowEnterTransactionSnapshotView(Callback<> onComplete = nullptr);
    static void CloseSnapshotView();
    // Takes every touch for so many seconds; by default until it is hidden.
    static void ShowWaitInterface(float duration = -1);
    static void HideWaitInterface();
    static bool IsWaitingInterfaceVisible();

    // ---- short messages above everything ----
    static void CreateToast(const std::string& toast, const std::string& iconName = "");
    static void CreateCommonIconToast(const std::string& toast) { CreateToast(toast, "CommonToastIcon"); }
    // The title isn't shown.
    static void FlyHint(const std::string& title, const std::string& desc, const std::string& iconName = "") {
        CreateToast(desc, iconName);
    }
    static void CreateFlyRewardItemAlert(const std::vector<Ref<ItemPresenterInfo>>& items);
    static void CreateFlyPowerAlert(int64_t power, bool moveToPowerNode);
    static void CreateFlyExpAlert(int64_t exp);
    static void CreateActivityToast(const std::string& activityToast);
    // force: also to beginners, and to players who have switched announcements off.
    static void CreateAnnounceToast(const std::string& announceToast, bool force = false);

    // ---- ready-made alerts (CommonAlerts.cpp, or beside their bodies) ----
    // Functions with "Custom" return the window, others its body.
    static Ref<UIYesNoAlert> CreateAlert(const AlertPlace& place = {});
    // One button; an empty text means "confirm". With a callback it also has a cross, which refuses.
    static Ref<UIYesNoAlert> CreateConfirmAlert(const std::string& content, Callback<> whenConfirm = nullptr,
                                                const std::string& yesButtonText = "", const AlertPlace& place = {});
    static Ref<UICustomAlert<UIYesNoAlert>> CreateCustomConfirmAlert(const std::string& content,
                                                                     Callback<> whenConfirm = nullptr,
                                                                     const std::string& yesButtonText = "",
                                                                     const AlertPlace& place = {});
    static void CreateUnimplementedFunctionAlert(const std::string& content);
    // Asks before an action that ends his shield. If he no longer wants to be asked, the callback runs at once.
    static void CreateDestroyShieldTips(Callback<> callback);
    static Ref<UIYesNoAlert> CreateConfirmAndCancelAlert(const std::string& content, Callback<> whenConfirm = nullptr,
                                                         Callback<> whenCancel = nullptr,
                                                         const std::string& yesButtonText = "",
                                                         const std::string& noButtonText = "",
                                                         const AlertPlace& place = {});
    static Ref<UICustomAlert<UIYesNoAlert>> CreateCustomConfirmAndCancelAlert(
        const std::string& content, Callback<> whenConfirm = nullptr, Callback<> whenCancel = nullptr,
        const std::string& yesButtonText = "", const std::string& noButtonText = "", const AlertPlace& place = {});
    // With a box "don't ask again", valid for ever or for the rest of the day. If he has ticked it before, whenConfirm
    // runs at once, and there is no alert.
    static Ref<UIYesNoAlert> CreateConfirmAlertWithCheckBox(const std::string& dontAskMeAgainSaveKey,
                                                            const std::string& content,
                                                            Callback<> whenConfirm = nullptr,
                                                            const std::string& yesButtonText = "",
                                                            const AlertPlace& place = {});
    static Ref<UIYesNoAlert> CreateConfirmAlertWithCheckBoxDaily(const std::string& dontAskMeAgainSaveKey,
                                                                 const std::string& content,
                                                                 Callback<> whenConfirm = nullptr,
                                                                 const std::string& yesButtonText = "",
                                                                 const AlertPlace& place = {});
    static Ref<CommonObjectTipView> CreateSimpleCardAlert(const std::string& title, const std::string& description);
    static Ref<UICustomAlert<CommonObjectTipView>> CreateSimpleCardAlert(const std::string& title,
                                                                         const std::string& description,
                                                                         const std::string& imageName,
                                                                         bool hideCardBG = false);
    static Ref<ItemPresenterAdorner> CreateSimpleAdorner(const Ref<ItemPresenterInfo>& itemPresenterInfo,
                                                         EnumItemPresenterAdornerCategory category);
    // With a time in seconds that runs down; 0 shows none.
    static Ref<UICustomAlert<UITimeWithDesAlert>> CreateCustomTimeAlert(
        const std::string& content, const std::string& timeDesc, int32_t leftTime, Callback<> whenConfirm = nullptr,
        Callback<> whenCancel = nullptr, const std::string& yesButtonText = "", const std::string& noButtonText = "",
        const AlertPlace& place = {});
    // With a price: in gold, or in another currency: IconSpriteName(IconType::AllianceHonor).
    static Ref<CurrencyConfirmAlert> CreateCurrencyConfirmAlert(const std::string& content, const std::string& btnName,
                                                                int32_t value, Callback<> onClickConfirmBtn = nullptr);
    static Ref<CurrencyConfirmAlert> CreateCurrencyConfirmAlert(const std::string& content, const std::string& btnName,
                                                                int32_t value, Callback<> onClickConfirmBtn,
                                                                const std::string& spriteName);
    // Its price in gold falls with the time left in the queue.
    static void CreateCurrencyCTConfirmAlert(const std::string& content, const std::string& btnName,
                                             const Ref<QueueInfo>& queue, Callback<> onConfirm);
    // For so many as he picks. A maxCount of -1: all that he can pay.
    static Ref<ToolNumSelectItem> CreateToolNumSelectItem(const std::string& content, const std::string& btnName,
                                                          Callback<int32_t> callBack, int32_t price,
                                                          int32_t defaultCount = 1, int32_t maxCount = -1,
                                                          IconType iconType = IconType::Gold);
    // forceShowNum: with their numbers, also on cards that usually show none.
    static Ref<UIRewardListAlert> CreateRewardListAlert(const std::string& content, const std::string& btnName,
                                                        const std::vector<Ref<ItemPresenterInfo>>& itemList,
                                                        Callback<> onClickConfirmBtn, int32_t btnValue,
                                                        const std::string& spriteName, bool forceShowNum = false);
    // A row of at most maxCount cards. If there are more, a button in the last place shows the whole list.
    static void ShowRewardListWithMore(Ptr<UIContainer> container, Ptr<Node> parent,
                                       const std::vector<Ref<ItemPresenterInfo>>& infos, Vector2 size,
                                       int32_t maxCount);
    static Ref<UIRewardShowAlert> CreateRewardShowAlert(const std::string& content, const std::string& btnStr,
                                                        const std::vector<Ref<ItemPresenterInfo>>& itemInfoList,
                                                        Callback<> callBack);
    static Ref<UIGetRewardsAlert> CreateGetRewardListAlert(const std::vector<Ref<ItemPresenterInfo>>& itemList);
    // Only tests call it.
    static Ref<CommonBuyItemSpaceView> CreateBuyItemSpacAlert(const std::string& title, const std::string& content);
    // Over everything, with no view of its own.
    static void ShowNoticeAlert(const std::string& content, const std::string& bottomTip = "",
                                ViewLayer layer = ViewLayer::Notice);
    // With a link to an entry of the help.
    static void ShowNoticeAlert(const std::string& content, const std::string& ratioTip, const std::string& faqId,
                                ViewLayer layer = ViewLayer::Notice);
    // The player lacks gold: offers the shop.
    static void ShowGoldRechargeShopView(Callback<> callBack = nullptr, bool backToMain = false);

    // ---- the stacks, and what is open ----
    static UIActionBarViewManager& ActionBarViewMgr() { return Instance().mActionBarViews; }
    static UIAlertViewManager& AlertViewManager() { return Instance().mAlertViews; }
    static UIAutonomyViewManager& AutonomyViewManager() { return Instance().mAutonomyViews; }
    static UILoginAutoPopManager& AutoPopManager() { return *Instance().mAutoPops; }
    static bool IsShowingPopupView();                       // anything but the main view
    static Ptr<UIActionBarBaseView> GetTopActionBarView();  // the main view counts
    template <class T>
    static Ptr<T> TryGetTopViewAsType() {
        for (UIStackManager* stack :
             std::initializer_list<UIStackManager*>{&ActionBarViewMgr(), &AlertViewManager(), &AutonomyViewManager()})
            if (Ptr<T> top = Cast<T>(stack->PeakTop()); top != nullptr) return top;
        return nullptr;
    }
    template <class T>
    static bool IsShowingTop() {
        return TryGetTopViewAsType<T>() != nullptr;
    }

    // While it is off, a stack doesn't resume what comes on top.
    static bool AutoResume() { return Instance().mAutoResumeLocks == 0; }
    static void LockAutoResume() { ++Instance().mAutoResumeLocks; }
    static void UnlockAutoResume() { --Instance().mAutoResumeLocks; }

    static void OnViewClosed(const Ref<UIView>& view);  // by the stacks

private:
    static UIManager& Instance();
    template <class VIEW>
    static Ref<VIEW> Open(Ref<VIEW> view, ViewLayer layer, Ptr<Node> parent, bool isFullScreen, bool show,
                          bool stacked) {
        OpenView(view, layer, parent, isFullScreen, show, stacked);
        return view;
    }
    static void OpenView(Ref<UIView> view, ViewLayer layer, Ptr<Node> parent, bool isFullScreen, bool show,
                         bool stacked);
    static void Accompany(Ptr<UIActionBarBaseView> view, const Ref<UIAlertView>& alert);
    static void PushView(const Ref<UIView>& view);
    static void PopView(UIView* view);
    static UIStackManager* StackOf(const UIView& view);
    static Ptr<ToastView> EnsureGetToastView();
    void OnPurge();
    void OnSceneSystem(SystemStatus status);

    SafeAction<UIView*> mOnViewCreate, mOnViewClose;
    std::map<ViewLayer, Ref<Node>> mLayers;
    UIActionBarViewManager mActionBarViews;
    UIAlertViewManager mAlertViews;
    UIAutonomyViewManager mAutonomyViews;
    int mAutoResumeLocks = 0;
    Ref<UILoginAutoPopManager> mAutoPops;
    Ref<CloudAnimView> mClouds;
    Ref<UISnapshotView> mSnapshot;
    Ref<WaitingInterface> mWaiting;
    Ref<ToastView> mToasts;
};
