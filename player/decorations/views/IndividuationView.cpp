/*
 * Lets the player browse decorations by category, see one in a preview, and wear, get, upgrade or
 * recolour it with a single button. Choosing a category, a decoration or a colour stores mSelected
 * and mSelectedColorId and ends in ShowSelected, which redraws colours, preview, details and
 * button. That order counts: ShowDetails makes or drops mLevelUp, and ShowButton reads it to know
 * whether the button upgrades. OnClickActivate follows the same cases as ShowButton, and the
 * answers to its requests lead back to a redraw.
 */
#include "player/decorations/views/IndividuationView.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "city/buildings/BuildingSystem.h"
#include "engine/anim/Animator.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "foundation/utils/extensions/ColorExtension.h"
#include "player/PlayerSystem.h"
#include "player/decorations/PersonalDecoProvider.h"
#include "player/decorations/views/HQSkin3DView.h"
#include "player/decorations/views/IndividuationCells.h"
#include "player/decorations/views/IndividuationDialogs.h"
#include "player/decorations/views/IndividuationLevelUpNode.h"
#include "player/decorations/views/IndividuationRecycleView.h"
#include "player/models/PlayerModel.h"
#include "player/profile/PlayerInfoPanel.h"
#include "scene/ground/HomeGroundSpec.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/richtext/AsTyped.h"

namespace {

using Deco = EnumPersonalCategory;
// The values are tab indices and must keep the order of the labels given to InitTabs.
enum SkinTab { UseTab, UpgradeTab };

// Marches have no decorations yet.
const std::vector<IndividuationTopModel> listedCategories = {
    {Deco::HQSkin, "161511", "individuation_skin_k"},                    // "City skins"
    {Deco::ChatBubble, "161514", "individuation_chat_bg"},               // "Bubbles"
    {Deco::ChatHead, "161512", "individuation_head_k"},                  // "Frames"
    {Deco::Nameplate, "161513", "individuation_name_k"},                 // "Plates"
    {Deco::HQBadge, "162995", "individual_signet_bg"},                   // "Badges"
    {Deco::PlayerInfoHead, "gexinghua02", "individuation_player_head"},  // "Cards"
    {Deco::Train, "gexinghua03", "individuation_train"},                 // "Trains"
    {Deco::Home, "166017", "decoration_icon"},                           // "Grounds"
};

PersonalDecoProvider& Decorations() { return Systems().Player()->PersonalDecoProvider(); }

// In the city, its animation places the wagons.
void HaltTrain(Ptr<Node> train) {
    // Puts the wagons one length apart along z, centred on the origin, the first one foremost.
    // Three stand at 8.6, 0 and -8.6, two at 4.3 and -4.3.
    constexpr float wagonLength = 8.6f;
    // Switched off first, or it could move the wagons away from the places set below.
    if (Ptr<Animator> animator = train->Get<Animator>()) animator->SetEnabled(false);
    const RefList<Node> wagons = train->Children();
    for (size_t i = 0; i < wagons.size(); ++i)
        wagons[i]->SetLocalPosition(
            {0, 0, wagonLength * (static_cast<float>(wagons.size() - 1) / 2 - static_cast<float>(i))});
}

}  // namespace

void IndividuationView::Open(EnumPersonalCategory category, Ptr<PersonalDecoInfo> info) {
    // The category is chosen after creation, because that needs the bound nodes. Until then
    // mSelected is empty, which OnResume has to expect.
    UIManager::CreateActionBarView<IndividuationView>()->OnClickCategorySpr(category, info);
}

void IndividuationView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_Decompose_NORMALBG_MUTEX, Lang::GetString("individuation_label"));
}

void IndividuationView::OnClickDecomposeItem() { IndividuationRecycleView::Open(); }

void IndividuationView::OnBind(Binder& node) {
    node("mTopList", mCategories)("mTableView", mDecorations)("mTabs", mTabs);
    node("Preview/mCity", mCity)("Preview/mBadge", mBadge)("Preview/mTrain", mTrain)("Preview/mHome", mHome);
    node("Preview/mColorNode", mColors)("Preview/mPlayerInfoNode", mPlayerPanel);
    node("Preview/mNamePlate", mNamePlate)("Preview/mNamePlate/mLblName", mPlateName);
    node("Preview/mChatNode", mChatPart);
    node("Preview/mChatNode/PlayerHead", mPlayerHead)("Preview/mChatNode/mHeadFrame", mHeadFrame);
    node("Preview/mChatNode/mLblName", mChatName);
    node("Preview/mChatNode/mBubble", mBubble)("Preview/mChatNode/mBubble/mLblChat", mChatText);

    const std::string details = "Details/Viewport/Content/";
    node(details + "mItems", mNeedsPart)(details + "mItems/List", mNeededItems)(details + "mUpgradeNode", mUpgradePart);
    node(details + "mEffects", mEffects)(details + "mOwnedEffects", mOwnedEffects);
    node(details + "mEffects/Title/mBtnTip", mEffectsTipButton,
         [] { UIManager::ShowNoticeAlert(Lang::GetString("skin_tip1")); });  // "Only the skin that you wear grants..."
    // "Every skin that you own grants these bonuses, worn or not."
    node(details + "mOwnedEffects/Title/mBtnTip", [] { UIManager::ShowNoticeAlert(Lang::GetString("skin_tip2")); });
    node("Foot/mBtnActive", mActionButton, &IndividuationView::OnClickActivate);
}

void IndividuationView::OnInitializeComponent() {
    const PlayerModel& player = Me();
    // The player's head and name do not depend on the selection, so they are set once here and
    // ShowPreview only shows or hides their parts.
    mPlayerHead->SetPlayerInfo(player.Uid, player.PicVer.Value());
    mPlateName->SetText(AsTyped(player.Name.Value()));
    mChatName->SetText(AsTyped(player.Name.Value()));
    mTrain->ViewType = EnumRTViewType::TRAIN;
    // Set before any train is shown, so that the first model is halted and arranged, too.
    mTrain->OnModelMade = &HaltTrain;

    mTabs->InitTabs({Lang::GetString("rts_name_99364"), Lang::GetString(Lang::Upgrade)});  // "Use"
    mTabs->PreToggleOnCheck = {this, &IndividuationView::CheckTab};
    // ShowSelected learns about the new tab through IsOnUpgradeTab.
    mTabs->onTabChanged.AddListener({this, &IndividuationView::ShowSelected});
}

// He may have recycled materials meanwhile, or bought what he lacked.
void IndividuationView::OnResume() {
    UIActionBarBaseView::OnResume();
    if (!mSelected) return;  // it is only opening
    ShowList();
    ShowSelected();
}

// ---- selecting ----

void IndividuationView::OnClickCategorySpr(EnumPersonalCategory category, Ptr<PersonalDecoInfo> info) {
    // Set before anything is drawn: the category cells compare themselves with it, and
    // ShowPreview, reached through Select, picks its parts by it.
    mCategory = category;
    ShowRows<IndividuationTopCell>(
        mCategories, listedCategories, [this](IndividuationTopCell& cell, const IndividuationTopModel& listed) {
            cell.ShowView(listed, listed.Type == mCategory);
            cell.ClickCallback = {this, [this, type = listed.Type] { OnClickCategorySpr(type, nullptr); }};
        });
    // Comes before ShowList, whose rows compare themselves with mSelected for their mark. If there
    // is neither an info nor a default, nothing is selected and the button is hidden.
    Select(info ? info : Decorations().GetDefaultInfo(category));
    ShowList();

    const PersonalDecoProvider::Infos listed = Decorations().GetPersonalDecoListForDisplay(category);
    const auto selected = std::ranges::find(listed, mSelected);
    if (selected == listed.end()) return;
    const auto index = static_cast<int>(selected - listed.begin());
    // Waits a frame, so that the table has taken in its new rows before it scrolls. Choosing
    // another category meanwhile replaces the pending scroll, whose index belongs to the old list.
    mScrolling = Timer::NextFrame({this, [this, index] { mDecorations->ScrollToCellIndex(index); }});
}

void IndividuationView::OnClickDecoration(const Ref<PersonalDecoInfo>& info) {
    Select(info);
    // The list itself is the same, so the rows need only compare themselves with mSelected again.
    mDecorations->RefreshDisplay();
}

void IndividuationView::Select(Ptr<PersonalDecoInfo> info) {
    mSelected = info;
    // CId is the id of the colour that is set now, either the skin's own or its variant's, so the
    // window starts with that colour marked. 0 stands for no selection.
    mSelectedColorId = info ? info->CId : 0;
    // Silent, because the callback is ShowSelected, which would then run twice.
    mTabs->SetSelectTab(UseTab, /*sendCallback=*/false);
    ShowSelected();
}

void IndividuationView::SelectColor(int32_t colorId) {
    // Changes the preview and the button's offer; nothing is sent until the button is pressed.
    mSelectedColorId = colorId;
    ShowSelected();
}

bool IndividuationView::CheckTab(int32_t index) {
    // The tab is tested first, so going back to the use tab never reads mSelected. For the upgrade
    // tab it is set, as ShowDetails shows the tabs for a selected skin only.
    if (index == UseTab || mSelected->Id != PersonalDecoProvider::DEFAULT_HQ_Skin_ID) return true;
    ToastOf(165047);  // "The plain skin has no levels."
    return false;
}

bool IndividuationView::IsOnUpgradeTab() const { return mTabs->SelectedIndex() == UpgradeTab; }

// ---- showing ----

void IndividuationView::ShowList() {
    // The provider is asked anew each time, so a call after a request also shows what that request
    // has changed.
    ShowRows<IndividuationCell>(mDecorations, Decorations().GetPersonalDecoListForDisplay(mCategory),
                                [this](IndividuationCell& cell, const Ref<PersonalDecoInfo>& info) {
                                    cell.Binding(info);
                                    cell.SetSelected(info == mSelected);
                                    cell.ClickCallback = {this, &IndividuationView::OnClickDecoration};
                                });
}

void IndividuationView::ShowSelected() {
    ShowColorButtons();
    ShowPreview();
    ShowDetails();
    ShowButton();
}

void IndividuationView::ShowColorButtons() {
    // Stays empty, and so shows no buttons, unless a city skin has a colour variant that the
    // provider knows. Then it holds two entries, the skin itself and after it the variant.
    PersonalDecoProvider::Infos colors;
    if (const auto& skin = mSelected; skin && skin->Type == Deco::HQSkin && skin->GetColorSkin())
        if (Ptr<PersonalDecoInfo> variant = Decorations().TryGetInfo(Deco::HQSkin, skin->GetColorSkin()->Id))
            colors = {skin, variant};
    ShowItems<IndividuationColorBtnCell>(mColors, colors, [this](IndividuationColorBtnCell& cell, const auto& color) {
        cell.ShowView(*color, color->Id == mSelectedColorId);
        cell.ClickCallback = {this, [this, id = color->Id] { SelectColor(id); }};
    });
}

void IndividuationView::ShowPreview() {
    const Ptr<PersonalDecoInfo> info = mSelected;
    // None without a selection: everything below is then hidden or cleared, and no case of the
    // switch reads the null info.
    const Deco shown = info ? mCategory : Deco::None;
    // What the last category left is taken away first, since the code further down mostly adds its
    // own part and removes no other.
    for (Ptr<ModelImage> model : {Ptr<ModelImage>(mCity), Ptr<ModelImage>(mBadge), Ptr<ModelImage>(mTrain)})
        model->Clear();
    RemoveSubitemsFromNode(mPlayerPanel);
    mNamePlate->SetActive(shown == Deco::Nameplate);
    mChatPart->SetActive(shown == Deco::ChatBubble || shown == Deco::ChatHead);
    mHome->SetActive(shown == Deco::Home);

    // A skin needs nothing beyond the city, so the switch has no case for it; plates and badges
    // add their part there.
    if (shown == Deco::HQSkin || shown == Deco::Nameplate || shown == Deco::HQBadge) ShowCity();
    switch (shown) {
        case Deco::ChatBubble:
        case Deco::ChatHead: ShowChat(); break;
        case Deco::Nameplate: mNamePlate->ShowDecoration(*info); break;
        case Deco::HQBadge:
            mBadge->ShowModel({AssetBundleLocator::CreateWithFix("effect_maincity_badge/res"), info->DisplayCcbName()});
            break;
        case Deco::PlayerInfoHead:
            // Each showing adds a new panel, which is why mPlayerPanel is emptied above.
            PlayerInfoPanel::AddTo(*this, mPlayerPanel)->SetData(&Me(), /*valueClickEnable=*/false, info->CId);
            break;
        case Deco::Train:
            // The bundle differs with Pic2, while the prefab in it has the same name for each
            // train.
            mTrain->ShowModel({ModelImage::InOwnBundle(info->Config->Pic2).Bundle, "Train_prefab"});
            break;
        case Deco::Home: mHome->SetHotImageId(std::string(info->Config->Pic2)); break;
        default: break;
    }
}

// Plates and badges are shown beside the city that he has.
void IndividuationView::ShowCity() {
    // For a skin this is the colour chosen in the window, worn or not. The other categories
    // replace it below, since their mSelectedColorId belongs to a plate or a badge and is no skin
    // id.
    int32_t skinId = mSelectedColorId;
    if (mCategory != Deco::HQSkin) {
        const Ptr<PersonalDecoInfo> worn = Decorations().GetDefaultInfo(Deco::HQSkin);
        skinId = worn ? worn->CId : 0;
    }
    mCity->ShowSkin(skinId, BaseLevel(), HQSkin3DView::Place::Preview);
}

void IndividuationView::ShowChat() {
    // Bubble and frame are drawn together in both chat categories: the one being browsed shows the
    // selected piece, the other the worn one. If there is none, its part stays as it was.
    if (const Ptr<PersonalDecoInfo> bubble = SelectedOrWorn(Deco::ChatBubble)) {
        mBubble->ShowDecoration(*bubble);
        const std::string_view color = bubble->Config->Content_Color;
        // starts_with gives 1 or 0, which is where the cut begins: "#FFAA00" and "FFAA00" both
        // arrive as "FFAA00".
        mChatText->SetColor(ColorExtension::hexToColor(color.substr(color.starts_with('#'))));
    }
    if (const Ptr<PersonalDecoInfo> frame = SelectedOrWorn(Deco::ChatHead))
        mHeadFrame->SetSprite(SpriteCollectionManager::GetSprite(frame->DisplayPicName()));
}

Ptr<PersonalDecoInfo> IndividuationView::SelectedOrWorn(Deco category) const {
    // Null if nothing is selected or worn, so callers must check.
    return category == mCategory ? Ptr<PersonalDecoInfo>(mSelected) : Decorations().GetDefaultInfo(category);
}

void IndividuationView::ShowDetails() {
    const Ptr<PersonalDecoInfo> info = mSelected;
    // Only city skins have the two tabs. The upgrade tab replaces both lists of effects, and any
    // other category is shown as if on the use tab.
    const bool isSkin = info && info->Type == Deco::HQSkin, showsUpgrade = isSkin && IsOnUpgradeTab();
    mTabs->SetActive(isSkin);
    mEffectsTipButton->SetActive(isSkin);
    mNeedsPart->SetActive(info && info->Type == Deco::HQBadge && !info->Config->Items.empty());
    mOwnedEffects->SetActive(isSkin && !showsUpgrade);
    mEffects->SetActive(info && !showsUpgrade);
    mUpgradePart->SetActive(showsUpgrade);
    // The old node goes and mLevelUp is replaced in the same step, so it never leads to a node
    // that has left the window. Each redraw on the upgrade tab thus begins with a new node, and
    // materials chosen in the old one are not carried over.
    RemoveSubitemsFromNode(mUpgradePart);
    mLevelUp = showsUpgrade ? AddSubitemToNode<IndividuationLevelUpNode>(mUpgradePart) : nullptr;
    // Without a selection all these parts are hidden by now, and everything below reads info.
    if (!info) return;
    if (showsUpgrade) return mLevelUp->ShowView(info);
    ShowNeedItems(*this, mNeededItems, *info);
    // Gets level 1 whatever level the skin has; the effects of wearing it, below, follow
    // ShownLevel.
    ShowEffects(mOwnedEffects, ParsePairs(info->Config->Owned_Effect), 1);
    ShowEffects(mEffects, info->Effects(), info->ShownLevel());
}

void IndividuationView::ShowEffects(Ptr<Node> section, const PersonalDecoInfo::Pairs& effects, int32_t level) {
    section->Find("mLblEmpty")->SetActive(effects.empty());
    ShowItems<IndividuationEffectCell>(
        section->Find("List"), effects, [&](IndividuationEffectCell& cell, const auto& effect, int index) {
            // Values are worked out by mSelected, so ShowEffects may be called only while
            // something is selected.
            cell.ShowView(effect.first, mSelected->EffectValueAt(level, effect.second), index);
        });
}

// The first case that fits wins: the upgrade tab, then what is worn, then what is locked, and last
// what can be put on, combined or got. Among worn decorations a badge can be taken off and a skin
// can change to another chosen colour; the rest get a disabled button.
void IndividuationView::ShowButton() {
    constexpr auto blue = ButtonStyleEnum::LargeButtonNormalBlue, green = ButtonStyleEnum::LargeButtonNormalGreen;
    const auto show = [this](const std::string& text, ButtonStyleEnum style, bool isInteractive = true) {
        mActionButton->SetStyle(style);
        mActionButton->SetButtonText(text);
        mActionButton->SetInteractable(isInteractive);
    };
    const Ptr<PersonalDecoInfo> info = mSelected;
    mActionButton->SetActive(bool(info));
    if (!info) return;
    if (mLevelUp) return show(Lang::GetString(Lang::Upgrade), blue);
    if (info->Active.Value()) {
        if (info->Type == Deco::HQBadge) return show(Lang::GetString("confirm_unselect"), blue);
        if (WantsOtherColor()) return show(Lang::GetString(1635201), blue);  // "Change colour"
        return show(Lang::GetString(Lang::InUse), green, /*isInteractive=*/false);
    }
    // Owning counts more than unlocking: what he has is never shown as locked. The locked button
    // can still be pressed, because OnClickActivate then tells him what he needs first.
    if (!info->Have.Value() && !Decorations().IsUnlock(*info)) return show(Lang::GetString("locked"), green);
    // "Get"
    show(info->Have.Value() || CanCombine() ? Lang::GetString("airplane_active") : Lang::GetString(105086), green);
}

// ---- the button ----

bool IndividuationView::WantsOtherColor() const {
    const PersonalDecoInfo& info = *mSelected;
    // With CId 11, choosing colour 12 makes this true. Choosing 11 again makes it false, and the
    // button says that the skin is in use.
    return info.Type == Deco::HQSkin && info.Config->HasColorSkin() && mSelectedColorId != info.CId;
}

bool IndividuationView::CheckLevelForColor() const {
    const PersonalDecoInfo& info = *mSelected;
    const auto variant = info.GetColorSkin();
    // The skin's own colour passes at any level; the variant asks for its NeedLevel. If that is 5,
    // a skin at level 4 is refused with a toast and one at level 5 passes.
    if (!variant || mSelectedColorId == info.Id || info.Level.Value() >= variant->NeedLevel) return true;
    ToastOf(165106, variant->NeedLevel);  // "This colour needs the skin at level {0}."
    return false;
}

bool IndividuationView::CanCombine() const {
    const PersonalDecoInfo& info = *mSelected;
    // A badge that lists no items cannot be combined. The empty list is ruled out first, so it
    // cannot pass for one whose needs are all met.
    return info.Type == Deco::HQBadge && !info.Config->Items.empty() && Decorations().IsNeedItemEnough(info);
}

Callback<bool> IndividuationView::ThenRefresh() {
    // The flag is not read, so the window is redrawn after a failure, too. Select is not used
    // here, as it would put tab and colour back to their start.
    return {this, [this](bool) {
                ShowList();
                ShowSelected();
            }};
}

void IndividuationView::OnClickActivate() {
    // On the upgrade tab the button belongs to the level-up node, and none of the checks below
    // apply.
    if (mLevelUp) return mLevelUp->DoUpdate();
    // The button is hidden while nothing is selected, so this is set.
    const Ref<PersonalDecoInfo> info = mSelected;
    // An owned ground goes no further until its assets are ready. One that he lacks passes, since
    // the next step for it is only to get it.
    if (info->Type == Deco::Home && info->Have.Value() &&
        !HomeGroundSpec::EnsureAssetsReady(info->Id, /*showView=*/true))
        return;
    // Keeps the order of ShowButton, so that the button does what its label says. In the last
    // case, a locked decoration, the toast names the one that Config->Unlock points to; if the
    // provider does not know it, nothing happens.
    if (info->Active.Value())
        ChangeWorn();
    else if (info->Have.Value())
        Decorations().ActivePersonalDecoration(info, ThenRefresh());
    else if (Decorations().IsUnlock(*info))
        Obtain();
    else if (Ptr<PersonalDecoInfo> before = Decorations().TryGetInfo(info->Type, info->Config->Unlock))
        ToastOf(163003, before->DisplayName());  // "You need {0} first."
}

// For a worn decoration that is no badge and has no other colour chosen nothing is sent; its
// button is disabled anyway. The answer to a colour change runs Select on the same skin, which
// reads the colour from CId again, whatever the flag says.
void IndividuationView::ChangeWorn() {
    if (mSelected->Type == Deco::HQBadge)
        Decorations().UnloadHQBadgeToDefault(mSelected, ThenRefresh());
    else if (WantsOtherColor() && CheckLevelForColor())
        Decorations().SendIndividuationColorBorderCommand(mSelected, mSelectedColorId,
                                                          {this, [this](bool) { Select(mSelected); }});
}

void IndividuationView::Obtain() {
    // The variant can be chosen in the preview before the skin is owned. If its level is not
    // reached, he is told so and no way to get it is opened.
    if (!CheckLevelForColor()) return;
    // Asked first, so that a badge whose items are complete is combined and not sent to the window
    // of sources. An empty Comefrom leaves nothing to show there, so a toast takes its place.
    if (CanCombine())
        IndividuationActiveDlg::Open(*mSelected, {this, &IndividuationView::Combine});
    else if (mSelected->Config->Comefrom.empty())
        ToastOf(Lang::CantBeHad);
    else
        IndividuationGetView::Open(*mSelected);
}

// Reached through the dialog's callback, so the first tap on the button sends nothing yet.
void IndividuationView::Combine() { Decorations().ComposeHQBadgeAndActive(mSelected, ThenRefresh()); }
