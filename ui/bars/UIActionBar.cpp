/*
 * Fills the shared top bar from the look of a provider. Reset first puts away what was shown, then
 * places the items on the left and right anchors, and only then the title, whose width depends on
 * the items beside it. Buttons with a look in the table come from a pool and call the view; other
 * types are items made by registered functions and kept by type. Making or showing an item can
 * lead to another Reset, so a counter lets the outer run notice this and stop.
 */
#include "ui/bars/UIActionBar.h"

#include <algorithm>

#include "app/platform/PlatformHelper.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "battle/campaign/views/StageReward.h"
#include "config/types/GuideTarget.h"
#include "engine/core/Slot.h"
#include "engine/time/Timer.h"
#include "heroes/posts/OfficeGainEffectView.h"
#include "ui/cells/ResourceBar.h"
#include "ui/cells/UserNodeItem.h"
#include "ui/core/UIButton.h"
#include "ui/style/StyledButton.h"
#include "ui/style/TabletScale.h"

namespace {

// Gives every item class a plain function of the same signature, so that the map can hold them as
// MakeItem pointers.
template <class T>
Ref<UIItem> MakeItemOf() {
    return Make<T>();
}
// The makers known from the start; AddExpandItem adds to them. A type with neither a look nor a
// maker is left out of the bar: STORYBOOK_REWARD shows nothing until some feature registers a
// maker for it.
struct ExpandMakers : std::map<EButtonType, UIActionBar::MakeItem> {
    ExpandMakers() {
        emplace(EButtonType::SHOP, &MakeItemOf<GoldNewNode>);
        emplace(EButtonType::PLAYER_INFO, &MakeItemOf<UserNodeItem>);
        emplace(EButtonType::STAGE_REWARD, &MakeItemOf<StageReward>);
        emplace(EButtonType::OFFICE_EFFECT, &MakeItemOf<OfficeGainEffectActionBarButton>);
    }
};
Slot<ExpandMakers> expandMakers;

// How a button looks whose press the view handles, and the steps of the tutorial that point to it.
struct ButtonLook {
    EButtonType type;
    ButtonStyleEnum style;
    std::vector<Idientify_Index_Enum> guides;
};
const ButtonLook looks[] = {
    {EButtonType::GO_BACK,
     ButtonStyleEnum::IconButtonSquareBack,
     {Idientify_Index_Enum::Upgradelevel_Goback_7010810, Idientify_Index_Enum::Upgradelevel_Goback_7011300,
      Idientify_Index_Enum::Recruit_Goback_7000740, Idientify_Index_Enum::Uiactionbar_27000200}},
    {EButtonType::SETTING, ButtonStyleEnum::IconButtonSquareSetting, {Idientify_Index_Enum::Bindaccount_3150300}},
    {EButtonType::MORE, ButtonStyleEnum::IconButtonMore, {}},
    {EButtonType::HELP, ButtonStyleEnum::IconButtonSquareHelp, {}},
    {EButtonType::CLOSE, ButtonStyleEnum::IconButtonSquareClose, {}},
    {EButtonType::RESET, ButtonStyleEnum::IconButtonSquareReset, {}},
    {EButtonType::Decompose, ButtonStyleEnum::IconButtonDecompose, {}},
    {EButtonType::RETURN, ButtonStyleEnum::IconButtonReturn, {}},
    {EButtonType::EDIT, ButtonStyleEnum::IconButtonEdit, {}},
    {EButtonType::SOCIAL, ButtonStyleEnum::IconButtonSocial, {}},
};

// None: a feature has an item of its own for it.
const ButtonLook* LookOf(EButtonType type) {
    const ButtonLook* look = std::ranges::find(looks, type, &ButtonLook::type);
    return look == std::end(looks) ? nullptr : look;
}

// One gap comes first and one after each active item: two items of 80 take 12 + 92 + 92 = 196, an
// empty side 12. Hidden pooled buttons stay children of their anchor, so they must not count. The
// sum is in the anchor's own units and has to be scaled to those of the bar.
float WidthOfItems(const Node& side) {
    constexpr float gap = 12;
    float width = gap;
    for (const Ref<Node>& item : side.Children())
        if (item->IsActive()) width += item->LocalRect().width + gap;
    return width * side.LocalScale().x;
}

// The title stands in the middle, whichever side has more beside it.
float RoomForTitle(float barWidth, const Node& left, const Node& right) {
    constexpr float maxWidth = 400;
    // With 196 on the left and 104 on the right, a bar of 700 leaves 700 - 2 * 196 = 308; a bar of
    // 1000 would leave 608 and is held to 400.
    return std::min(maxWidth, barWidth - 2 * std::max(WidthOfItems(left), WidthOfItems(right)));
}

}  // namespace

// A later maker for the same type replaces the earlier one, but an item already made stays in use
// until it is closed.
void UIActionBar::AddExpandItem(EButtonType type, MakeItem make) { expandMakers.Get()[type] = make; }

void UIActionBar::OnBind(Binder& node) {
    node("BG", mBackground);
    node("Title", mTitleGroup);
    node("Title/Text", mTitle);
    node("Title/SprIcon", mIcon);
    node("Title/LblLevel", mLevel);
    node("MaturialBar", mMaterialBar);
    node("LeftItemAnchor", mLeftAnchor);
    node("RightItemAnchor", mRightAnchor);
}

void UIActionBar::OnInitializeComponent() {
    FitScreen();
    Timer::EveryFrame({this, &UIActionBar::FitScreen}).AddTo(Disposables());
}

// A window may change its shape at any time.
void UIActionBar::FitScreen() {
    const float scale = PlatformHelper::IsTablet() ? TabletScale : 1;
    // The three parts are scaled together below, so one of them tells for all, and most frames end
    // here.
    if (mMaterialBar->LocalScale().x == scale) return;
    for (const Ref<Node>& part : {mMaterialBar, mLeftAnchor, mRightAnchor}) part->SetLocalScale({scale, scale, 1});
}

// ---- showing a provider ----

void UIActionBar::Reset(const UIActionProvider& provider) {
    HideItems();
    if (!ShowItems(provider)) return;
    const UIActionProvider::Look& look = provider.GetLook();
    // TITLE_MATERIAL counts as both kinds. NORMAL is neither: the bar is shown with its items
    // alone.
    const bool hasBoth = look.ActionBarStyle == EActionBarStyle::TITLE_MATERIAL;
    const bool hasTitle = hasBoth || look.ActionBarStyle == EActionBarStyle::TITLE_BAR;
    const bool hasMaterial = hasBoth || look.ActionBarStyle == EActionBarStyle::MATERIAL_BAR;
    mTitleGroup->SetActive(hasTitle);
    mMaterialBar->SetActive(hasMaterial);
    if (hasTitle) ShowTitle(look);
    if (hasMaterial && look.MaterialType == EMaterialType::NORMAL) ShowResources();
    mBackground->SetActive(look.ActionBarBGStyle == EActionBarBGStyle::NORMAL);
    SetActive(look.ActionBarStyle != EActionBarStyle::UNABlE);
}

// An item that is made or shown may change the provider. False: one did, and the bar shows the new look already.
bool UIActionBar::ShowItems(const UIActionProvider& provider) {
    ++mResets;
    // If showing an item resets the bar again, mResets goes from, say, 5 to 6 while this copy
    // stays 5, and the outer run gives up before it places a node of the outdated look.
    const uint32_t thisReset = mResets;
    // Walks over a copy, because the provider's own list may change while an item is made or
    // shown.
    for (const UIActionProvider::ActionItem& item : std::vector(provider.GetLook().OptionMenuItems)) {
        const Ptr<Node> node = LookOf(item.BtnType) ? ShowButton(item) : ShowExtraItem(item.BtnType);
        if (mResets != thisReset) return false;
        if (!node) continue;
        node->SetParent(item.AnchorType == EBtnAnchorType::enRight ? mRightAnchor : mLeftAnchor);
        // Reused nodes still have their places from an earlier look; moving each to the end makes
        // the siblings follow the order of the list.
        node->SetAsLastSibling();
        node->SetAnchoredPosition({});
        node->SetLocalScale(Vector3::One);
    }
    return true;
}

// Also runs alone when only the title changes, and then measures the items already there. It does
// not switch the title group on, so a style without a title keeps it hidden.
void UIActionBar::ShowTitle(const UIActionProvider::Look& look) {
    bool hasIcon = !look.sTitleIconStr.empty();
    mTitle->SetStyle(look.eTitleStyle);
    mTitle->SetText(look.sTitleText);
    mTitle->GetNode()->SetWidth(RoomForTitle(Root()->LocalRect().width, *mLeftAnchor, *mRightAnchor));
    mIcon->SetActive(hasIcon);
    mLevel->SetActive(hasIcon);
    if (!hasIcon) return;
    mIcon->SetSprite(SpriteCollectionManager::GetSprite(look.sTitleIconStr));
    mLevel->SetText(look.sTitleIconDescStr);
}

void UIActionBar::HideItems() {
    mGuide.Clear();
    for (PooledButton& each : mButtons) {
        each.button->Clicked.Clear();
        each.button->Root()->SetActive(false);
        each.isUsed = false;
    }
    // Again a copy, since CloseByButtonType erases from the map during the loop.
    for (const auto& [type, item] : std::map(mExtraItems)) {
        // SHOP (100) and PLAYER_INFO (101) are only hidden and used again; from STAGE_REWARD (102)
        // on, items are closed and forgotten.
        const bool isRare = type > EButtonType::PLAYER_INFO;
        if (isRare)
            CloseByButtonType(type);
        else
            item->Hide();
    }
    if (mResources) mResources->Hide();
}

// Destroys the extra items and the resources, while the pooled buttons stay for the next provider.
// The members are emptied first, so nobody can look up an item that is being destroyed.
void UIActionBar::Clear() {
    HideItems();
    for (const auto& [type, item] : std::exchange(mExtraItems, {})) item->Destroy();
    if (Ref<GameUI_ResBarItem> resources = std::exchange(mResources, nullptr)) resources->Destroy();
}

// ---- buttons ----

Ptr<Node> UIActionBar::ShowButton(const UIActionProvider::ActionItem& item) {
    // Only for types that have an entry in the table; ShowItems checks this before the call.
    const ButtonLook& look = *LookOf(item.BtnType);
    auto unused = std::ranges::find(mButtons, false, &PooledButton::isUsed);
    if (unused == mButtons.end()) {
        Ptr<StyledButton> made = UIControlUtilitys::CreateStyledButtonFor(Root(), look.style);
        // Inserting at the end appends and returns a valid iterator to the new entry, although the
        // vector may have moved its storage.
        unused = mButtons.insert(unused, {AddButton(made->GetNode(), nullptr)});
    }
    unused->isUsed = true;
    const Ref<UIButton>& button = unused->button;
    Ptr<Node> node = button->Root();
    node->SetName(EnumText(item.BtnType));  // the tutorial looks for it by that
    node->SetActive(true);
    // A pooled button may last have served another type, so style and size are set on each use.
    node->Get<StyledButton>()->SetStyle(look.style);
    node->Get<StyledButton>()->SetNativeSize();
    button->Clicked.SetListener(item.OnClickButton);
    mGuide.AddIdentify(node, look.guides);
    mGuide.Check(UIGuideType::Button, node, button);
    return node;
}

// ---- items of features ----

Ptr<Node> UIActionBar::ShowExtraItem(EButtonType type) {
    auto make = expandMakers->find(type);
    if (make == expandMakers->end()) return nullptr;
    Ref<UIItem> item = GetExpandItem(type);  // held, as it may change the provider while it is made or shown
    if (!item) {
        // Stored before it is attached, so that a Reset caused by attaching finds this item
        // instead of making a second one.
        item = mExtraItems[type] = make->second();
        AddSubItemInstanceToNode(item, nullptr);
    }
    item->Show();
    return item->Root();
}

void UIActionBar::ShowResources() {
    if (!mResources) mResources = AddSubitemToNode<GameUI_ResBarItem>(mMaterialBar);
    mResources->Refresh();  // a login may have replaced their system
    mResources->Show();
}

// Also finds an item that is hidden at the moment; none if the type was never shown or has been
// closed.
Ptr<UIItem> UIActionBar::GetExpandItem(EButtonType btnType) const {
    auto found = mExtraItems.find(btnType);
    return found == mExtraItems.end() ? nullptr : Ptr<UIItem>(found->second);
}

void UIActionBar::CloseByButtonType(EButtonType type) {
    auto found = mExtraItems.find(type);
    if (found == mExtraItems.end()) return;
    // Keeps the item alive once it is out of the map. It is taken out before it closes, so a
    // second call for the same type during Close finds nothing to do.
    Ref<UIItem> item = found->second;
    mExtraItems.erase(found);
    if (item) item->Close();
}
