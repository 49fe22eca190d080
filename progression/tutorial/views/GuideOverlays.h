#pragma once
// Windows that a step lays over a view to explain it.

#include "app/KelSystemManager.h"
#include "progression/tutorial/GuideProvider.h"
#include "ui/core/UIManager.h"

class IGuideView {
public:
    virtual ~IGuideView() = default;
    virtual void SetStep(int32_t step, Callback<int32_t> action) = 0;  // it calls that when the player has understood
};

// An open overlay of the same class shows the new step; one of another class is closed.
template <class VIEW>
Ref<VIEW> ShowCustomEvtStepView(int32_t step, Callback<int32_t> action) {
    Ref<VIEW> view = Cast<VIEW>(Systems().Guide()->CustomEvtStepView);
    if (!view) {
        GuideProvider::CloseCustomEvtStepView();
        view = UIManager::CreateView<VIEW>(ViewLayer::Cover);
        Systems().Guide()->CustomEvtStepView = view;
    }
    view->SetStep(step, std::move(action));
    return view;
}

// A bubble with a text.
class TipsItem : public UIItem {
public:
    void SetData(const std::string& text);

private:
    void OnBind(Binder& node) override;
    Ref<StyledText> mText;
};

// Darkens the screen but for one band, of the quests, the alliance or an event. A tap anywhere goes on.
class GuideOverlay : public UIView, public IGuideView {
public:
    static Ref<UIView> Open(int32_t step, Callback<int32_t> action);  // none for a step without a band
    void SetStep(int32_t step, Callback<int32_t> action) override;

private:
    void OnBind(Binder& node) override;

    Ref<Node> mAbove, mBand, mBelow, mTipPlace;
    Ref<TipsItem> mTip;
    Callback<int32_t> mOnUnderstood;
    int32_t mStepId = 0;
};
