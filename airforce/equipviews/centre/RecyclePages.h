#pragma once
// The pages that turn what he doesn't need into something else: pieces into stones and steel, four components into one.

#include "ui/items/ItemPresenter.h"

class UIView;
struct AfRecycleKind;

// A page with slots that a picker fills. Requests name exactly what the slots show.
class AfRecyclePage : public UIItem {
protected:
    AfRecyclePage(const AfRecycleKind& kind, size_t slots) : mKind(kind), mSlotCount(slots) {}
    void OnBind(Binder& node) override;
    void OnShow() override { ShowSelectionIfSpare(); }
    void ShowSelectionIfSpare();
    virtual void OnPicked(const ItemPresenterInfoList& picked) = 0;
    virtual void OnClickedBtnRecycle() = 0;
    virtual void ShowSelection(const ItemPresenterInfoList& selection);
    void ClosePicker();

    const AfRecycleKind& mKind;
    const size_t mSlotCount;
    ItemPresenterInfoList mSelection;

private:
    void OpenPicker();

    Ref<Node> mSlots, mRecycleButton;
    Weak<UIView> mPicker;
};

class EquipRecycleView : public AfRecyclePage {
public:
    EquipRecycleView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnPicked(const ItemPresenterInfoList& picked) override { Recycle(picked, /*preview=*/true); }
    void OnClickedBtnRecycle() override;
    void ShowSelection(const ItemPresenterInfoList& selection) override;
    void Recycle(const ItemPresenterInfoList& pieces, bool preview);  // preview: only asks what they would yield

    Ref<StyledText> mStones, mSteel;
    ItemPresenterInfoList mYield;  // what the selection would yield
};

class ComponetRecycleView : public AfRecyclePage {
public:
    ComponetRecycleView();

private:
    void OnBind(Binder& node) override;
    void OnPicked(const ItemPresenterInfoList& picked) override;
    void OnClickedBtnRecycle() override;
    void OnClickBtnRewardPool();
};
