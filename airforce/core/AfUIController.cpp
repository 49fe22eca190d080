/*
 * Opens the air force's windows for other code, so that callers need not know the view classes.
 * Most methods only forward to a view's Open. The others decide something first: which window
 * suits a plane, how a research row is to be shown, or whether more bag space fits under the
 * limit. Refining takes the longest path: a picker for spare pieces, a check of the number chosen,
 * a confirmation and then the command through CommandControl. The controller keeps no state of its
 * own and reads what it needs from its parent system.
 */
#include "airforce/core/AfUIController.h"

#include "airforce/core/AirforceSpec.h"
#include "airforce/core/AirforceSystem.h"
#include "airforce/core/views/AirPlaneAttrView.h"
#include "airforce/equipviews/centre/ReEquipCenterView.h"
#include "airforce/equipviews/popups/AfEquipIdentifyView.h"
#include "airforce/equipviews/popups/AfEquipStrengthenView.h"
#include "airforce/equipviews/popups/AirforceChangeEquipView.h"
#include "airforce/equipviews/popups/EquipInfoViews.h"
#include "airforce/equipviews/shop/AirforceEquipmentSalesView.h"
#include "airforce/equipviews/shop/LotteryViews.h"
#include "airforce/views/AirforceScienceUpView.h"
#include "airforce/views/AirplaneInfoViews.h"
#include "airforce/views/AirplaneShopView.h"
#include "airforce/views/AirplaneUpgradeView.h"
#include "airforce/views/ShopAirplaneInfoView.h"
#include "city/items/views/ItemStoreBuy.h"
#include "city/items/views/MultipleSelectableView.h"
#include "engine/core/Sort.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ConfirmDialog.h"
#include "ui/alerts/ToastOf.h"
#include "ui/windows/SmallMoreDetail.h"

// ---- planes and research ----

void AfUIController::OpenAirplaneShowView(EnumAirplaneShopTab tab) { AirplaneShopViewV2::Open(tab); }

// Chooses by kind first and by ownership second, so a limited-time plane gets its own window even
// if it also counts as the player's. What is left is shown as a plane of the shop. The plane must
// not be null, since the ownership check dereferences it.
void AfUIController::OpenAirplaneInfoView(const Ref<AirplaneInfo>& plane) {
    if (Cast<LimitTimeAirplaneInfo>(plane)) return LimitTimeExperienceAirplaneInfoView::Open(plane);
    if (mParentSystem.AirplaneCtl().IsMyAirplane(*plane)) return MyAirplaneInfoView::Open(plane);
    ShopAirplaneInfoView::Open(plane);
}

void AfUIController::OpenAirplaneAttributesView(const Ref<AirplaneInfo>& plane, EnumShowAttrType type) {
    // The alert opens before it gets its data, so the check has to come first; otherwise a window
    // without a plane would appear.
    if (plane) OpenAlert<AirPlaneAttrView>()->SetData(plane, type);
}

void AfUIController::ShowAirplaneUpgradeView(const Ref<AirplaneInfo>& plane, EnumAirplaneUpgradeTab tab) {
    AirplaneUpgradeView::Open(plane, tab);
}

void AfUIController::OpenAfScienceInfoView(const Ref<AfScienceModel>& science) { AirforceScienceUpView::Open(science); }

void AfUIController::OpenOtherAirforceScienceInfoView(const Ref<AfScienceModel>& science) {
    OtherAirforceScienceInfoView::Open(science);
}

// Uses the general detail window: the analyzer is given the row's translated name, its title and
// the way to show its values. A null science opens nothing.
void AfUIController::OpenAfScienceMoreInfoView(Ptr<AfScienceModel> science) {
    if (!science) return;
    // A `Show` other than 0 is taken over unchanged as the enum's value.
    const Air_Force_ScienceConfigLine& row = *science->Config;
    // In this table, 0 is a plain number.
    const EnumEffShowType show = row.Show == 0 ? EnumEffShowType::Absolute : EnumEffShowType{row.Show};
    OpenAlert<SmallMoreDetailView>({ViewLayer::Tips})
        ->SetAnalyzor(SimpleSmallMoreDetailViewAnalyzor(Lang::GetString(row.Name), row.Upgradeinfotitle, show));
}

// ---- equipment ----

void AfUIController::OpenApEquipStrengthenView(const Piece& piece) { AfEquipStrengthenView::Open(piece); }
void AfUIController::OpenAirforceEquipAttributeIdentificationView(const Piece& piece) {
    AfEquipIdentifyView::Open(piece);
}

void AfUIController::OpenAfEquipInfoViewByConfig(const Air_Force_Equip_2ConfigLine& row, int32_t strengthenLv,
                                                 int32_t refineLv) {
    AfEquipConfigView::Open(row, strengthenLv, refineLv);
}

void AfUIController::OpenAfEquipInfoViewByBag(const Piece& piece) {
    // For a piece in the bag the number of its series is looked up here, while the two methods
    // below get it from their caller. The piece must not be null.
    AfEquipInfoViewByBag::Open(piece, mParentSystem.EquipCtr.GetAirplaneCurSeriesCount(*piece));
}

void AfUIController::OpenAfEquipInfoViewByPlane(const Piece& piece, int32_t serieCount) {
    AfEquipInfoViewByPlane::Open(piece, serieCount);
}
void AfUIController::OpenAfEquipInfoViewByOther(const Piece& piece, int32_t serieCount) {
    AfEquipOtherView::Open(piece, serieCount);
}

void AfUIController::ShowAirforceEquipChangeView(int32_t pos, int32_t planeId, const Piece& piece) {
    AirforceChangeEquipView::Open(pos, planeId, piece);
}

namespace {

// Checks the choice, then asks, and sends only after a yes. With 3 needed, an empty choice gives
// the first message, 2 pieces give the second, and 3 lead to the question. A refusal leaves the
// picker open, so the player can go on choosing.
void AskToRefine(MultipleSelectableView* picker, const ItemPresenterInfoList& chosen, int32_t needed,
                 const std::string& uuid, const Callback<>& callback) {
    // "Choose something first."
    if (std::ssize(chosen) < needed) return ToastOf(chosen.empty() ? "bbs7" : "not_enouth");
    // The ids are collected before the question and copied into the closure, so a later change of
    // the selection cannot alter what is used up. The cast relies on the picker being filled with
    // equipment only.
    std::vector<std::string> materials;
    for (const auto& card : chosen) materials.push_back(Cast<AirplaneEquipInfo>(card)->Uuid);
    // Runs on confirmation. The command's reply is not awaited, so `callback` must not expect the
    // piece to be refined already.
    const auto refine = [=] {
        Systems().Airforce()->CommandControl.SendAirplaneEquipRefineCommand(materials, uuid);
        callback();
        picker->Close();
    };
    // "Refining uses up the chosen pieces ({0}). Continue?"
    UIManager::CreateCustomConfirmAlert(Lang::GetString("airplane_equip_refine3", needed), {picker, refine});
}

}  // namespace

// A missing piece or a missing refine row ends this silently; a lack of spares is told to the
// player. Having too few spares does not stop it: with 2 of them and 3 needed the picker still
// opens, and AskToRefine then refuses the choice.
void AfUIController::OpenAfEquipRefineView(const Piece& piece, Callback<> callback) {
    if (!piece) return;
    RefList<AirplaneEquipInfo> spares = mParentSystem.EquipCtr.GetRefineMaterialList(*piece);
    if (spares.empty()) return ToastOf("airplane_equip_refine2");  // "You have no spare copy of this piece."
    const auto row = piece->GetRefineConfigLine();
    if (!row) return;
    const int32_t needed = row->Neednum;
    SortBy(spares, AirforceSpec::SortAirforceEquip);

    // A raw pointer, because the lambdas below are handed to the picker itself; a counted
    // reference inside them would let it keep itself alive.
    MultipleSelectableView* picker =
        UIManager::CreateActionBarView<MultipleSelectableView>(ViewLayer::ActionBarView, /*isFullScreen=*/true).Raw();
    picker->SetTitle(Lang::Labelled(Lang::GetString("btn_text_puton"), Lang::GetString("airplane_equip_refine1")));
    // "Refine"
    picker->SetConfirmBtnStyle(MultipleSelectableView::ComfirmBtnStyle::IconNumberBStyle,
                               ButtonStyleEnum::LargeButtonNormalBlue, Lang::GetString("airplane_equip_refine1"),
                               AirforceSpec::GetIcon(*piece->Config), std::to_string(needed));
    // The captures are copies, so the piece and the callback are still there when the player
    // confirms, long after this method has returned.
    const auto ask = [=](const ItemPresenterInfoList& chosen) {
        AskToRefine(picker, chosen, needed, piece->Uuid, callback);
    };
    // Makes the same comparison as AskToRefine, so green means that the number will be accepted.
    // Change both together.
    const auto colorNumber = [=](const ItemPresenterInfoList& chosen) {
        picker->SetNumberColor(std::ssize(chosen) < needed ? EnumTextStyleColorOverride::Warning
                                                           : EnumTextStyleColorOverride::Green);
    };
    picker->OnSelectConfirm.AddListener({picker, ask});
    picker->Grid().SetSelectCondition(needed, nullptr);
    picker->Grid().SetSelectCallBack({picker, colorNumber});
    // The grid takes general item cards, so the sorted spares are copied into a list of that type.
    picker->Grid().SetDatalist({spares.begin(), spares.end()});
}

// ---- lotteries, the store and the bag ----

void AfUIController::ShowEquipStoreBuyView(const Ref<ItemPresenterInfo>& card, Vector3 worldPos, int32_t price,
                                           int32_t stones, Callback<int32_t, Callback<bool>> buy) {
    // The alert gets its currency as data: the icon, the price and the amount held must all speak
    // of the same one.
    OpenAlert<ItemStoreBuy>()->InitStoreBuy({.Item = card,
                                             .From = worldPos,
                                             .Currency = IconSpriteName(IconType::EquipExchangeStone),
                                             .Price = price,
                                             .Held = stones,
                                             .Buy = buy});
}

void AfUIController::ShowBuyEquipBagSlotAlert() {
    // Held by reference, so the handler below reads the numbers at the click and not as they were
    // when the alert opened.
    const AirforceDataProviderControl& bag = mParentSystem.AirforceDataProvider;
    // At the limit the button does nothing.
    const auto buy = [this, &bag] {
        // The whole step has to fit: with a step of 10 and a limit of 300, a bag of 290 may grow
        // and one of 295 may not.
        if (bag.MaxBagNum.Value() + bag.BuySpaceNum <= bag.EquipSpaceLimit)
            mParentSystem.CommandControl.SendBuyEquipSpaceCommand();
    };
    // "{0} more {0:place|places}", "Buy room for {0} more {0:piece|pieces} of..."
    CommonBuyItemSpaceView::CreateBuyItemSpaceSlotIconAlert(
        Lang::GetString(119517, bag.BuySpaceNum), Lang::GetString(119518, bag.BuySpaceNum),
        std::to_string(bag.BuySpaceGold), "icon_equip_buyspace", {this, buy});
}

void AfUIController::ShowAirforceEquipmentSalesView(EnumEquipmentSalesTab tab) {
    AirforceEquipmentSalesView::Open(tab);
}

void AfUIController::ShowAirforceMultiLotteryRewardView(const Ref<PoolRewardViewInterface>& provider,
                                                        const ItemPresenterInfoList& cards, EProviderType type,
                                                        const std::string& title) {
    AirforceMultiLotteryRewardView::Open(provider, cards, type, title);
}

void AfUIController::ShowAfEquipLotteryAniView(const ItemPresenterInfoList& cards,
                                               const Ref<ItemPresenterInfo>& reward) {
    AfEquipLotteryAniView::Open(cards, reward);
}

void AfUIController::ShowAirforceCenterView(EnumEquipCenterTab tab) { ReEquipCenterView::Open(tab); }
void AfUIController::ShowAirforceHandBookView(EnumAirforceHandBookTab tab) { AirforceHandBookView::Open(tab); }
