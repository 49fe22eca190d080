#pragma once
// The stacks of managed views. The top one runs; the one below it was paused when that came, and is resumed when it
// goes.

#include "ui/core/UIView.h"

class ActionBarViewsLayer;
class GameUI_ResBarItem;
class UIActionBar;
class UIActionProvider;
class UIItem;
enum class EButtonType;

class UIStackManager {
public:
    // The lowest `keepBottomViews` views are never popped.
    UIStackManager(size_t keepBottomViews, bool reordersCanvases)
        : mKeepBottomViews(keepBottomViews), mReordersCanvases(reordersCanvases) {}
    virtual ~UIStackManager() = default;

    bool IsEmpty() const { return mViews.empty(); }
    Ptr<UIView> GetTopView() const;  // kept ones count
    Ptr<UIView> PeakTop() const;     // none when only kept ones are left
    size_t Count() const { return mViews.size(); }

    virtual void PushView(Ref<UIView> view);
    void RemoveView(const Ref<UIView>& view);
    void OnPauseTopView();
    virtual void OnResumeTopView();
    virtual void CloseAllView();
    virtual void CloseToBottom(bool autoResume);
    void CloseViewInLayers(const std::vector<ViewLayer>& layers);

protected:
    virtual bool NeedMaskViewToShow(const UIView& view) const { return false; }  // on top, and yet not to be seen
    virtual bool NeedMaskViewToHide(const UIView& view) const { return false; }  // the way to the bottom ends there
    void ReorderCanvas();

    std::vector<Ref<UIView>> mViews;  // the last one is on top

private:
    void CloseView(const Ref<UIView>& view);  // doesn't resume the next one
    Ptr<UIView> NextToClose() const;          // on the way to the bottom; none at its end

    size_t mKeepBottomViews;
    bool mReordersCanvases;
};

// Of these only the top one is seen. They share the bar across the top of the screen, which shows what the top view
// says.
class UIActionBarViewManager : public UIStackManager {
public:
    UIActionBarViewManager() : UIStackManager(1, /*reordersCanvases=*/true) {}
    void PushView(Ref<UIView> view) override;
    void OnResumeTopView() override;
    void CloseAllView() override;
    bool HasPopViewExcludeUIMain() const { return mViews.size() > 1; }
    template <class VIEW>
    Ptr<VIEW> GetActionBarView() const {  // the lowest one of its class
        for (const Ref<UIView>& view : mViews)
            if (Ptr<VIEW> found = Cast<VIEW>(view); found != nullptr) return found;
        return nullptr;
    }

    // ---- their layer and the bar (ui/bars/UIActionBarViewManager.cpp) ----
    Ptr<Node> CreateLayer(Ptr<Node> windows);  // returns the parent of the views
    void Destory();
    void SetViewProvider(Ref<UIActionProvider> provider);
    bool ActionBarVisible() const;  // only tests call it
    void SetActionBarVisible(bool visible);
    // For battles. In spite of its name it shows the bar, without the player's head, and lets touches reach the scene.
    void HideActionBarView();
    Ptr<UIItem> GetPlayerHeadNode() const;
    Ptr<GameUI_ResBarItem> GetCurGameUI_ResBarItem() const;
    void EnterTdMainUI();  // the tower defence has a place of its own for the resources, and no head
    void OutTdMainUI();
    void CloseButtonType(EButtonType type);  // nobody calls it yet

protected:
    // A campaign's battle and its zone keep their own view, and the city's isn't seen there.
    bool NeedMaskViewToShow(const UIView& view) const override;
    bool NeedMaskViewToHide(const UIView& view) const override;

private:
    void ClearBar();

    Ref<ActionBarViewsLayer> mLayer;
    Ref<UIActionBar> mBar;
    Ref<UIActionProvider> mProvider;  // of the top view: what the bar shows
};

// A hidden alert isn't shown again by its stack: it follows the view that it accompanies.
class UIAlertViewManager : public UIStackManager {
public:
    UIAlertViewManager() : UIStackManager(0, /*reordersCanvases=*/false) {}
    void OnResumeTopView() override;
    Ptr<UIView> VisibleTop() const;
};

// These look after themselves, also when the player goes back to the main view.
class UIAutonomyViewManager : public UIStackManager {
public:
    UIAutonomyViewManager() : UIStackManager(0, /*reordersCanvases=*/false) {}
    void OnResumeTopView() override {}
    void CloseToBottom(bool) override {}
};
