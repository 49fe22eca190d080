#pragma once
// Short notices above all windows. Use UIManager::CreateToast and similar functions, not this view.

#include <deque>

#include "engine/core/Disposable.h"
#include "ui/core/UIView.h"
#include "ui/toasts/ToastPlaces.h"

class Animator;
class StyledText;
class Tween;
class UIHotImage;
class UIRichText;
class VerticalLayout;

struct ToastInfo {
    std::string Toast, ToastIconName;
};

// One notice; it takes itself away after five seconds, or once he has read it and goes on to another page or alert. It
// only tells something: a press on it means what lies beneath.
class ToastItem : public UIItem {
public:
    void InitToastItem(const ToastInfo& toastInfo);
    void PlayShortAnim();
    void PlayLongAnim();

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

private:
    void WatchPlace();

    Ref<UIRichText> mText;
    Ref<UIHotImage> mIconImage;
    Ref<Animator> mAnimator;
};

// The line across which server announcements run from right to left, each three times.
class AnnounceItem : public UIItem {
public:
    void SetContent(const std::string& text);
    void Clear();

protected:
    void OnBind(Binder& node) override;
    void OnDestroy() override;

private:
    void Enqueue(const std::string& text);
    void RunNext();
    void RunNextOrHide();
    void OnClose();

    Ref<UIRichText> mRichText;
    Ref<Tween> mRunTween;
    std::deque<std::string> mWaitingTexts;
    std::string mCurrentText;
};

// The banner that announces the trader's event, and opens it.
class ActivityItem : public UIItem {
public:
    void Begin(const std::string& text);

protected:
    void OnBind(Binder& node) override;

private:
    Ref<StyledText> mText;
    Ref<Animator> mAnimator;
};

class ToastView : public UIView {
public:
    // Queued: shown one after another.
    void CreateToast(const std::string& toast, const std::string& iconName);
    void CreateAnnounceToast(const std::string& announceToast);
    void CreateActivityToast(const std::string& activityToast);
    void Clear();  // the announcements

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

private:
    void ShowNext();
    void AddNotice(const ToastInfo& info, bool isShort);
    size_t Room() const;
    void HideOlder();
    void FindPlace();
    bool IsReading() const;

    Ref<VerticalLayout> mPile;
    Ref<Node> mActivityRoot, mToastRoot, mAnnounceRoot;
    Ref<AnnounceItem> mAnnounceItem;
    Ref<ActivityItem> mActivityItem;
    std::optional<ToastPlaces> mPlaces;
    std::deque<ToastInfo> mToastQueue;
    double mShownAt = 0;    // when the latest notice came, in real time
    Disposable mNextTimer;  // while it runs, another notice has just appeared
};
