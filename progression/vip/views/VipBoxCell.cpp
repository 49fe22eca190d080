#include "progression/vip/views/VipBoxCell.h"

#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/GoldExchangeMoreListView.h"
#include "progression/purchases/views/PackParts.h"
#include "progression/vip/VipBoxInfo.h"
#include "progression/vip/VipDataProvider.h"
#include "progression/vip/VipSpec.h"
#include "ui/ViewParts.h"
#include "ui/effects/ImageExtension.h"

namespace {

constexpr int32_t finestBox = 5;

// From each of these indexes on the box has another picture. 7 is the box of level 8.
int32_t VipBoxPicture(int32_t boxIndex) {
    constexpr int32_t VIP_BOX_START_LV[] = {7, 11, 16, 21};
    return 1 +
           static_cast<int32_t>(std::ranges::count_if(VIP_BOX_START_LV, [=](int32_t at) { return boxIndex >= at; }));
}

// "VIP {0} Box"
std::string VipBoxTitle(const VipBoxInfo& box) { return Lang::GetString(164649, box.Level()); }

}  // namespace

VipBoxCell::VipBoxCell() : mIsAlone(VipConfigPack::IsNew()) {
    SetAsset(mIsAlone ? "vipsystem/prefab/vipboxcellv2.assetbundle" : "vipsystem/prefab/vipboxcell.assetbundle");
}

void VipBoxCell::OnBind(Binder& node) {
    const std::string icon = mIsAlone ? "Box/Icon/" : "Box/";
    node("Box", &VipBoxCell::OnClick)(icon + "SprIcon", SprIcon)(icon + "SprIcon/m_lblNum", m_lblNum);
    node(icon + "EffectNode", EffectNode)(icon + "RedPointDigital", mRedPointDigital);
    if (mIsAlone) node("Box/VipName", VipName)("Box/VipBtn", VipBtn, &VipBoxCell::OnClick);
}

void VipBoxCell::Binding(const Ref<VipBoxInfo>& data) {
    WhileBound().Clear();
    mInfo = data;
    SprIcon->SetHotImageId("VipBoxLv_" + std::to_string(VipBoxPicture(data->BoxIndex)));
    m_lblNum->SetText(std::to_string(data->Level()));
    if (mIsAlone) ShowPrice();
    data->IsBought.Subscribe({this, &VipBoxCell::OnBought}).AddTo(WhileBound());
    data->RedPointActive.Subscribe({this, [this](bool isActive) { mRedPointDigital->SetHasDigital(isActive); }})
        .AddTo(WhileBound());
}

void VipBoxCell::OnBought(bool isBought) {
    EffectNode->SetActive(!isBought && VipBoxPicture(mInfo->BoxIndex) == finestBox);
    ImageExtension::SetGrayForUI(SprIcon, isBought);
    ImageExtension::SetGrayForUI(m_lblNum, isBought);
    if (mIsAlone) ImageExtension::SetGrayForChildren(VipBtn->GetNode(), isBought);
}

void VipBoxCell::ShowPrice() {
    VipName->SetText(VipBoxTitle(*mInfo));
    const Ref<GoldExchangeItem> pack = mInfo->Pack();
    if (!pack) return;
    const bool costsGold = pack->GoldPrice >= 1;
    costsGold ? VipBtn->SetSpriteName("icon_gold") : VipBtn->SetIconSprite(nullptr);
    VipBtn->SetNumberText(costsGold ? std::to_string(pack->GoldPrice) : GoldExchangeAdvancedCellHelper::PriceOf(*pack));
}

void VipBoxCell::OnClick() {
    using State = GoldExchangeMoreListView::E_VipBoxState;
    mInfo->ResetClickedUserDefaultSecuredkey();
    const Ref<GoldExchangeItem> pack = mInfo->Pack();
    if (!pack) return Log::Error("vip goldexchangeitem not found!");
    const bool isLocked = VipData().VipLevel.Value() < mInfo->Level();
    GoldExchangeMoreListView::Open()->SetVipBoxView(pack, VipBoxTitle(*mInfo),
                                                    isLocked                  ? State::Lock
                                                    : mInfo->IsBought.Value() ? State::Opened
                                                                              : State::WaitOpen);
}
