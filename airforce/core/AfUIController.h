#pragma once
// Opens those windows of the air force that other code opens.

#include "airforce/core/AirplaneInfo.h"
#include "engine/math/Vector.h"

class MultipleSelectableView;
class PoolRewardViewInterface;
enum class EProviderType;

class AfUIController : public KelSystemController<AirforceSystem> {
public:
    using KelSystemController::KelSystemController;
    using Piece = Ref<AirplaneEquipInfo>;

    // ---- planes and research ----
    void OpenAirplaneShowView(EnumAirplaneShopTab tab = EnumAirplaneShopTab::MyAirplane);
    void OpenAirplaneInfoView(const Ref<AirplaneInfo>& plane);
    void OpenAirplaneAttributesView(const Ref<AirplaneInfo>& plane, EnumShowAttrType type);
    void ShowAirplaneUpgradeView(const Ref<AirplaneInfo>& plane, EnumAirplaneUpgradeTab tab);
    void OpenAfScienceInfoView(const Ref<AfScienceModel>& science);
    void OpenOtherAirforceScienceInfoView(const Ref<AfScienceModel>& science);  // another player's
    void OpenAfScienceMoreInfoView(Ptr<AfScienceModel> science);                // its values at each level

    // ---- equipment ----
    void OpenApEquipStrengthenView(const Piece& piece);
    void OpenAirforceEquipAttributeIdentificationView(const Piece& piece);
    void OpenAfEquipInfoViewByConfig(const Air_Force_Equip_2ConfigLine& row, int32_t strengthenLv, int32_t refineLv);
    void OpenAfEquipInfoViewByBag(const Piece& piece);
    // serieCount: pieces of its series on that plane.
    void OpenAfEquipInfoViewByPlane(const Piece& piece, int32_t serieCount);
    void OpenAfEquipInfoViewByOther(const Piece& piece, int32_t serieCount);  // another player's
    void ShowAirforceEquipChangeView(int32_t pos, int32_t planeId, const Piece& piece);
    // The callback runs once he has confirmed, before the reply.
    void OpenAfEquipRefineView(const Piece& piece, Callback<> callback = nullptr);

    // ---- lotteries, the store and the bag ----
    // The price is in exchange stones; `stones` is how many he has.
    void ShowEquipStoreBuyView(const Ref<ItemPresenterInfo>& card, Vector3 worldPos, int32_t price, int32_t stones,
                               Callback<int32_t, Callback<bool>> buy);
    void ShowBuyEquipBagSlotAlert();
    void ShowAirforceEquipmentSalesView(EnumEquipmentSalesTab tab);
    void ShowAirforceMultiLotteryRewardView(const Ref<PoolRewardViewInterface>& provider,
                                            const ItemPresenterInfoList& cards, EProviderType type,
                                            const std::string& title);
    void ShowAfEquipLotteryAniView(const ItemPresenterInfoList& cards, const Ref<ItemPresenterInfo>& reward);
    void ShowAirforceCenterView(EnumEquipCenterTab tab = EnumEquipCenterTab::enGear);
    void ShowAirforceHandBookView(EnumAirforceHandBookTab tab = EnumAirforceHandBookTab::enSuit);
};
