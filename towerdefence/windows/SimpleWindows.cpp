/*
 * Fills a few plain windows and offers two helpers that fill a cell or a text for other code. The
 * dialog only stores what ShowDialog gives it and builds its buttons in OnOpen, so ShowDialog has
 * to come before the opening. The click mask keeps a stack of callbacks and runs the newest first.
 */
#include "towerdefence/windows/SimpleWindows.h"

#include "towerdefence/windows/WindowParts.h"
#include "ui/style/Amounts.h"

namespace TD {
namespace {

// A notice that nothing opens, with a button that does nothing.
class drops_game_wnd : public UIAbstract {
    void OnInitComponent() override {
        OnClick(GetControl<Button>("btnLogin"), [] {});  // only its sound
    }
};

// The towers' window for commands: players have none, so it only opens and closes.
class gm_wnd : public UIAbstract {
    void OnInitComponent() override {
        OnClick(GetControl<Button>("btnexecute"), [] {});  // only its sound
        OnClick(GetControl<Button>("btnhide"), [this] {
            mIsShown = !mIsShown;
            for (const char* part : {"txtcmd", "btnexecute"}) Content()->Find(part)->SetActive(mIsShown);
        });
    }

    bool mIsShown = true;
};

}  // namespace

std::vector<WindowClass> SimpleWindows() {
    return {TD_WINDOW(dialog_wnd), TD_WINDOW(busy_wnd), TD_WINDOW(click_mask_wnd), TD_WINDOW(drops_game_wnd),
            TD_WINDOW(gm_wnd)};
}

void dialog_wnd::ShowDialog(std::string msg, std::vector<std::string> chooseNames, Callback<std::string> onChooseCall) {
    mMessage = std::move(msg);
    // The fallback "Ok" is treated like any other name, so the callback receives it too.
    mButtonNames = chooseNames.empty() ? std::vector<std::string>{"Ok"} : std::move(chooseNames);
    mOnChoose = std::move(onChooseCall);
}

void dialog_wnd::OnOpen() {
    mView.m_msg->SetText(mMessage);
    ShowInCopies(mView.m_Menu, mButtonNames, [this](const Ref<Node>& button, const std::string& name) {
        button->GetBelow<Text>()->SetText(name);
        // The name is captured by copy, as a later ShowDialog replaces the list it came from.
        OnClick(button->Get<Button>(), [this, name] {
            mOnChoose(name);
            Close();
        });
    });
}

// Three dots stay for another half second, then it begins anew.
void busy_wnd::UpdateText(int32_t dt) {
    constexpr int32_t msOfADot = 500;
    mPassedTime += dt;
    // At 1600 ms there are three dots; at 2000 the time returns to 0. The text isn't touched below
    // 500, so the three dots remain until one replaces them.
    if (mPassedTime >= 4 * msOfADot) mPassedTime = 0;
    if (mPassedTime >= msOfADot) mDots->SetText(std::string(mPassedTime / msOfADot, '.'));
}

void click_mask_wnd::CloseLast() {
    if (!mMasks.empty()) {
        // Taken off the stack before the call, so the function may itself add a mask. The window
        // then stays open, as the test below comes afterwards.
        const Callback<> newest = mMasks.back();
        mMasks.pop_back();
        newest();
    }
    if (mMasks.empty()) Close();
}

void ItemSimpleCtrl::SetInfo(const v_item_simple& cell, int32_t item_cfg_id, int32_t count) {
    cell.m_luiimage_2->SetActive(true);
    cell.m_txtCount->SetText(Format("x{0}", count));
    Ptr<const t_itemBeanHF> item = t_itemBeanHF::GetConfig(item_cfg_id);
    if (!item) return;
    UIAbstract::SetImage(cell.m_imgIcon, item->t_icon);
    RenderAPI::SetTextLan(cell.m_txtName, item->t_name);
}

void UITools::SetUseItemCount(Ptr<Text> t, int64_t hasCount, int64_t useCount, bool testEnough, bool showUse) {
    const std::string use = NumberExtension::ToLargeNum(static_cast<double>(useCount));
    // Only the first number can turn red. With 3 held and 5 needed, that is the 3 of "3/5", or the
    // 5 if showUse is off.
    const std::string first = RedUnless(!testEnough || hasCount >= useCount,
                                        showUse ? NumberExtension::ToLargeNum(static_cast<double>(hasCount)) : use);
    t->SetText(showUse ? first + "/" + use : first);
}

}  // namespace TD
