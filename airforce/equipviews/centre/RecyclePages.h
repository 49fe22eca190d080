#pragma once
// The pages that turn what he doesn't need into something else: pieces into stones and steel, four components into one.

#include "ui/items/ItemPresenter.h"

class UIView;

// A page with slots that a picker fills. Requests name exactly what the slots show.
class AfRecyclePage : public UIItem {
public:
    enum class DataType { enComponet, enEquip };

protected:
    AfRecyclePage(DataType type, size_t slots) : mDataType(type), mSlotCount(slots) {}
    void OnBind(Binder& node) override;
    void OnShow() override;
    virtual void OnPicked(const ItemPresenterInfoList& picked) = 0;
    virtual void OnClickedBtnRecycle() = 0;
    virtual void ShowSelection(const ItemPresenterInfoList& selection);
    void ClosePicker();

    const DataType mDataType;
    const size_t mSlotCount;
    ItemPresenterInfoList mChosen;

private:
    void OpenPicker();

    Ref<Node> mSlots;
    Weak<UIView> mPicker;
};

class EquipRecycleView : public AfRecyclePage {
public:
    EquipRecycleView() : AfRecyclePage(DataType::enEquip, 8) {}

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnPicked(const ItemPresenterInfoList& picked) override { Recycle(picked, /*preview=*/true); }
    void OnClickedBtnRecycle() override;
    void ShowSelection(const ItemPresenterInfoList& selection) override;
    void Recycle(const ItemPresenterInfoList& pieces, bool preview);  // preview: only asks what they would yield

    Ref<StyledText> mCoins, mSteel;
    ItemPresenterInfoList mYield;  // what the selection would yield
};

class ComponetRecycleView : public AfRecyclePage {
public:
    ComponetRecycleView() : AfRecyclePage(DataType::enComponet, 4) {}

private:
    void OnBind(Binder& node) override;
    void OnPicked(const ItemPresenterInfoList& picked) override;
    void OnClickedBtnRecycle() override;
    void OnClickBtnRewardPool();
};
