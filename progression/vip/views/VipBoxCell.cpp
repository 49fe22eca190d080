/*
 * Shows the box of one VIP level and opens its pack at a click. Binding draws what is fixed for a
 * box, then subscribes to its two changing marks, bought and red dot. With the new table the cell
 * stands alone and has a name and a price button too; with the old one these are never bound, so
 * code that touches them checks mIsAlone.
 */
#include "progression/vip/views/VipBoxCell.h"

#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/views/GoldExchangeMoreListView.h"
#include "progression/purchases/views/PackParts.h"
#include "progression/vip/VipBoxInfo.h"
#include "progression/vip/VipDataProvider.h"
#include "progression/vip/VipSpec.h"
#include "ui/ViewParts.h"
#include "ui/effects/ImageExtension.h"

namespace {

// The highest result of VipBoxPicture: 1 and its four borders. A further border there needs a
// higher number here, or the shine moves to the wrong boxes.
constexpr int32_t finestBox = 5;

// From each of these indexes on the box has another picture. 7 is the box of level 8.
int32_t VipBoxPicture(int32_t boxIndex) {
    // Index 12, the box of level 13, passes the borders 7 and 11 and gets picture 3.
    int32_t picture = 1;
    for (int32_t firstIndex : {7, 11, 16, 21})
        if (boxIndex >= firstIndex) ++picture;
    return picture;
}

// "VIP {0} Box"
std::string VipBoxTitle(const VipBoxInfo& box) { return Lang::GetString(164649, box.Level()); }

GoldExchangeMoreListView::E_VipBoxState StateOfVipBox(const VipBoxInfo& box) {
    using State = GoldExchangeMoreListView::E_VipBoxState;
    // The level is asked first, so a box above the player's level is locked whatever its bought
    // mark says.
    if (VipData().VipLevel.Value() < box.Level()) return State::Lock;
    return box.IsBought.Value() ? State::Opened : State::WaitOpen;
}

}  // namespace

VipBoxCell::VipBoxCell() : mIsAlone(VipConfigPack::IsNew()) {
    SetAsset(mIsAlone ? "vipsystem/prefab/vipboxcellv2.assetbundle" : "vipsystem/prefab/vipboxcell.assetbundle");
}

void VipBoxCell::OnBind(Binder& node) {
    // The picture and its marks lie one node deeper in the prefab of the box that stands alone.
    const std::string icon = mIsAlone ? "Box/Icon/" : "Box/";
    node("Box", &VipBoxCell::OnClick)(icon + "SprIcon", mPicture)(icon + "SprIcon/m_lblNum", mLevel);
    node(icon + "EffectNode", mShine)(icon + "RedPointDigital", mRedDot);
    if (mIsAlone) node("Box/VipName", mName)("Box/VipBtn", mPriceButton, &VipBoxCell::OnClick);
}

void VipBoxCell::Binding(const Ref<VipBoxInfo>& data) {
    // A cell can be bound again to another box, so the subscriptions to the former one must end
    // first. mBox has to be set before the new ones, because ShowBought reads it.
    WhileBound().Clear();
    mBox = data;
    mPicture->SetHotImageId("VipBoxLv_" + std::to_string(VipBoxPicture(data->BoxIndex)));
    mLevel->SetText(std::to_string(data->Level()));
    if (mIsAlone) ShowPrice();
    data->IsBought.Subscribe({this, &VipBoxCell::ShowBought}).AddTo(WhileBound());
    data->RedPointActive.Subscribe({this, [this](bool isActive) { mRedDot->SetHasDigital(isActive); }})
        .AddTo(WhileBound());
}

void VipBoxCell::ShowBought(bool isBought) {
    // Only an unbought box with the finest picture shines, which means from index 21, level 22,
    // on.
    mShine->SetActive(!isBought && VipBoxPicture(mBox->BoxIndex) == finestBox);
    ImageExtension::SetGrayForUI(mPicture, isBought);
    ImageExtension::SetGrayForUI(mLevel, isBought);
    if (mIsAlone) ImageExtension::SetGrayForChildren(mPriceButton->GetNode(), isBought);
}

void VipBoxCell::ShowPrice() {
    mName->SetText(VipBoxTitle(*mBox));
    const Ref<GoldExchangeItem> pack = mBox->Pack();
    if (!pack) return;
    // A gold price of 1 or more is shown with the gold icon. Below that the pack isn't sold for
    // gold: the icon goes and the helper gives the price as text.
    if (pack->GoldPrice >= 1) {
        mPriceButton->SetSpriteName("icon_gold");
        mPriceButton->SetNumberText(std::to_string(pack->GoldPrice));
    } else {
        mPriceButton->SetIconSprite(nullptr);
        mPriceButton->SetNumberText(GoldExchangeAdvancedCellHelper::PriceOf(*pack));
    }
}

void VipBoxCell::OnClick() {
    mBox->ResetClickedUserDefaultSecuredkey();
    const Ref<GoldExchangeItem> pack = mBox->Pack();
    if (!pack) return Log::Error("vip goldexchangeitem not found!");
    // The state is worked out at the click, so a level or a purchase gained since the binding
    // counts.
    GoldExchangeMoreListView::Open()->SetVipBoxView(pack, VipBoxTitle(*mBox), StateOfVipBox(*mBox));
}
