#pragma once
// Plain windows and cells that the game's own flow doesn't use.

#include "towerdefence/windows/Binding.h"
#include "towerdefence/windows/UIAbstract.h"

namespace TD {

class dialog_wnd : public UIAbstract {
public:
    static constexpr const char* ClassName = "dialog_wnd";
    // Sets what it shows when it is next opened. Without names there is one button.
    void ShowDialog(std::string msg, std::vector<std::string> chooseNames, Callback<std::string> onChooseCall);

private:
    TD_VIEW(v_dialog_wnd, (Node, m_Menu), (Text, m_msg))
    void OnInitComponent() override { mView.InitComponent(GetWindowObj()); }
    void OnOpen() override;

    v_dialog_wnd mView;
    std::string mMessage;
    std::vector<std::string> mButtonNames;
    Callback<std::string> mOnChoose;
};

class busy_wnd : public UIAbstract {
public:
    void UpdateText(int32_t dt);  // milliseconds; a dot for each half second. Nobody calls it yet

private:
    void OnInitComponent() override { mDots = GetControl<Text>("txttips"); }

    Ref<Text> mDots;
    int32_t mPassedTime = 0;
};

class click_mask_wnd : public UIAbstract {
public:
    void AddMask(Callback<> func) { mMasks.push_back(std::move(func)); }
    void CloseLast();  // calls the last function and removes it; closes the window if none is left

private:
    void OnInitComponent() override {
        OnClick(GetControl<Button>("mask"), [] {});  // only its sound: no touch passes it anyway
    }

    std::vector<Callback<>> mMasks;
};

TD_VIEW(v_item_simple, (Node, m_luiimage_2), (Text, m_txtCount), (Image, m_imgIcon), (Text, m_txtName))

namespace ItemSimpleCtrl {
void SetInfo(const v_item_simple& cell, int32_t item_cfg_id, int32_t count);
}

namespace UITools {
// "held/needed", or without showUse only what is needed. testEnough: in red if he has too few.
void SetUseItemCount(Ptr<Text> t, int64_t hasCount, int64_t useCount, bool testEnough, bool showUse);
}  // namespace UITools

}  // namespace TD
