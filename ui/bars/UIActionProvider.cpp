/*
 * Keeps the look of the top bar for one view and reports each change through OnChange, which names
 * only the part to redraw; the listener reads the values from GetLook. SetType starts from a blank
 * look, finds a row in the table of presets and turns it into fields and items bound to the view.
 * The remaining setters adjust that look, so they have to come after SetType, which discards
 * whatever was set before.
 */
#include "ui/bars/UIActionProvider.h"

#include <algorithm>

#include "app/platform/GooglePlayImpl.h"
#include "app/platform/PublishHelper.h"
#include "engine/core/Log.h"
#include "ui/bars/UIActionBarBaseView.h"

namespace {

using Click = void (UIActionBarBaseView::*)();
using enum EProviderType;
using enum EButtonType;
using View = UIActionBarBaseView;

constexpr EActionBarStyle plain = EActionBarStyle::NORMAL, title = EActionBarStyle::TITLE_BAR,
                          material = EActionBarStyle::MATERIAL_BAR;
// Each flag is a bit of its own, so they can be combined: framed is 1 | 2 | 4 = 7, and Background
// | Mutex is 3, which leaves the scene visible.
enum Flags { NoFlags = 0, Background = 1, Mutex = 2, Block = 4 };  // as Look explains them
constexpr int framed = Background | Mutex | Block;

// Most have a back button on the left; the right one calls the view. RETURN ends what MORE has started.
struct Preset {
    EProviderType type;
    EActionBarStyle style;
    int flags;
    // Either can be none, and then that side gets no item.
    EButtonType left, right;
    // Null where there is no right button or where its item handles the click itself.
    Click click;
};
// NORMAL is -1 and belongs to no real button, so it can mark an empty side.
constexpr EButtonType none = EButtonType::NORMAL;

// Found by type, so the order of the rows does not matter. The flags decide, not the names:
// TITLE_CLOSE_NORMALBG has no MUTEX in its name but is framed, so its bar stands above the view
// too.
constexpr Preset presets[] = {
    {None, plain, NoFlags, none, none, nullptr},
    {Main, material, NoFlags, PLAYER_INFO, SHOP, nullptr},
    {NORMAL_BACK, plain, Block, GO_BACK, none, nullptr},
    {NORMAL_BACK_MUTEX, plain, Mutex | Block, GO_BACK, none, nullptr},
    {NORMAL_BACK_SETTING, plain, Block, GO_BACK, SETTING, &View::OnCLickedSettingItem},
    {NORMAL_BACK_SHOP, plain, Block, GO_BACK, SHOP, nullptr},
    {NORMAL_BACK_MORE, plain, Block, GO_BACK, MORE, &View::OnClickedMore},
    {NORMAL_BACK_HELP, plain, Block, GO_BACK, HELP, &View::OnCLickedHelpItem},
    {MATERIAL_BACK, material, Block, GO_BACK, none, nullptr},
    {TITLE_BACK, title, Block, GO_BACK, none, nullptr},
    {TITLE_BACK_NORMALBG_MUTEX, title, framed, GO_BACK, none, nullptr},
    {TITLE_BACK_HELP_NORMALBG_MUTEX, title, framed, GO_BACK, HELP, &View::OnCLickedHelpItem},
    {TITLE_BACK_SETTING_NORMALBG_MUTEX, title, framed, GO_BACK, SETTING, &View::OnCLickedSettingItem},
    {TITLE_BACK_RESET_NORMALBG_MUTEX, title, framed, GO_BACK, RESET, &View::OnCLickedResetItem},
    {TITLE_BACK_MORE_NORMALBG_MUTEX, title, framed, GO_BACK, MORE, &View::OnClickedMore},
    {TITLE_BACK_SHOP_NORMALBG_MUTEX, title, framed, GO_BACK, SHOP, nullptr},
    {TITLE_BACK_RETURN_NORMALBG_MUTEX, title, framed, GO_BACK, RETURN, &View::OnClickedMore},
    {TITLE_BACK_Decompose_NORMALBG_MUTEX, title, framed, GO_BACK, Decompose, &View::OnClickDecomposeItem},
    {TITLE_BACK_OFFICEEFFECT_NORMALBG_MUTEX, title, framed, GO_BACK, OFFICE_EFFECT, nullptr},
    {TITLE_NORMAL_BACK_STAGE_REWARD, title, Background | Mutex, GO_BACK, STAGE_REWARD, nullptr},  // over its scene
    {TITLE_NORMAL_BACK_STAGE_REWARD_STORYBOOK, title, framed, GO_BACK, STORYBOOK_REWARD, nullptr},
    {TITLE_CLOSE_NORMALBG, title, framed, none, CLOSE, &View::OnCLickedCloseItem},
    {TITLE_BACK_EDIT_NORMALBG_MUTEX, title, framed, GO_BACK, EDIT, &View::OnClickEditItem},
    {TITLE_BACK_SOCIAL_MUTEX, title, framed, GO_BACK, SOCIAL, &View::OnClickedShowGoogleSocialItem},
};

// The store's page of achievements, which no desktop has.
bool IsOffered(EButtonType button) {
    // Where it is not offered, the item is left out and the bar keeps only its back button.
    return button != SOCIAL || (PublishHelper::IsGooglePlay() && GooglePlayImpl::IsSupported());
}

// Expects a fresh look, as the material and the background are written only if the preset has them
// and otherwise keep their default NONE.
void Apply(const Preset& preset, UIActionBarBaseView& view, UIActionProvider::Look& look) {
    look.ActionBarStyle = preset.style;
    if (preset.style == material) look.MaterialType = EMaterialType::NORMAL;
    if (preset.flags & Background) look.ActionBarBGStyle = EActionBarBGStyle::NORMAL;
    look.IsMutex = preset.flags & Mutex;
    // Assigned in either case, because the default is true and a preset without Block has to turn
    // it off.
    look.NeedBlockScene = preset.flags & Block;
    // The pointers name methods of the base class, but the call is virtual and reaches the
    // override of the actual view. PLAYER_INFO on the left gets no callback, since only GO_BACK is
    // answered here.
    const Callback<> back = preset.left == GO_BACK ? Callback<>(&view, &View::OnCLickedBackItem) : nullptr;
    const Callback<> click = preset.click ? Callback<>(&view, preset.click) : nullptr;
    if (preset.left != none) look.OptionMenuItems.push_back({EBtnAnchorType::enLeft, preset.left, back});
    if (preset.right != none && IsOffered(preset.right))
        look.OptionMenuItems.push_back({EBtnAnchorType::enRight, preset.right, click});
}

}  // namespace

// Nobody calls it yet. The layer would keep its old look until its next change.
Ptr<UIActionProvider> UIActionProvider::Reset() { return Set(mLook, Look()); }

Ptr<UIActionProvider> UIActionProvider::SetType(EProviderType type, UIActionBarBaseView& view) {
    using enum EnumSafeBoundStyle;
    if (type == TITLE_BACK_SOCIAL_MUTEX) Log::Info("Google-Service.TITLE_BACK_SOCIAL_MUTEX");
    // Drops the title, added items and the choice of safe bars along with the old preset.
    mLook = Look();
    mLook.UpSafeBoundStyle = type == Main ? CamouflageTopSafeBar : NormalActionbarViewTopSafeBar;
    mLook.BelowSafeBoundStyle = type == Main ? CamouflageBottomSafeBar : NormalActionbarViewBottomSafeBar;
    const Preset* preset = std::ranges::find(presets, type, &Preset::type);
    // A type without a row would keep the blank look, whose style UNABlE hides the bar.
    if (preset != std::end(presets)) Apply(*preset, view, mLook);
    // Two reports, because the bar and the layer each show a different part of the look.
    OnChange(Change::Bar);
    OnChange(Change::Layer);
    return this;
}

Ptr<UIActionProvider> UIActionProvider::SetTitle(const std::string& text, TextStyleEnum style) {
    mLook.sTitleText = text;
    // Without an icon name the bar hides both icon and level, so the old description may stay in
    // the look.
    mLook.sTitleIconStr.clear();
    // Only the last field goes through Set, so the listener hears of one change instead of three.
    return Set(mLook.eTitleStyle, style, Change::Title);
}

Ptr<UIActionProvider> UIActionProvider::SetTitle(const std::string& titleStr, const std::string& iconStr,
                                                 const std::string& iconDescStr) {
    // Leaves the text style as it is: right after SetType that is Grande_Title_Medium_, while the
    // other overload sets Grande_Title_Large_ by default.
    mLook.sTitleText = titleStr;
    mLook.sTitleIconStr = iconStr;
    return Set(mLook.sTitleIconDescStr, iconDescStr, Change::Title);
}

void UIActionProvider::AddActionItem(EBtnAnchorType anchor, EButtonType item, Callback<> click) {
    // Appends without looking for a duplicate. The click matters only for types with a button
    // look; the bar shows other items by their type alone and does not pass it on.
    mLook.OptionMenuItems.push_back({anchor, item, std::move(click)});
    OnChange(Change::Bar);
}

void UIActionProvider::RemoveActionItem(EButtonType actionBtn) {
    // Removes every item of the type, on both sides, and the bar is reported as changed even if
    // there was none.
    std::erase_if(mLook.OptionMenuItems, [&](const ActionItem& item) { return item.BtnType == actionBtn; });
    OnChange(Change::Bar);
}

// Views call it with each tab and each time they are shown, mostly without a change.
Ptr<UIActionProvider> UIActionProvider::SetShowSafeBound(EShowSafeBound show) {
    return mLook.ShowSafeBound == show ? Ptr<UIActionProvider>(this) : Set(mLook.ShowSafeBound, show, Change::Layer);
}
