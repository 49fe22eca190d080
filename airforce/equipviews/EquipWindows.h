#pragma once
// The windows of the planes' equipment, as the air force opens them.

#include "airforce/core/AirplaneInfo.h"
#include "engine/core/Unbuilt.h"

class PoolRewardViewInterface;
enum class EProviderType;

class AfEquipStrengthenView {
public:
    static void Open(const Ref<AirplaneEquipInfo>& piece) { Unbuilt(); }  // an alert
};

class AfEquipIdentifyView {
public:
    static void Open(const Ref<AirplaneEquipInfo>& piece) { Unbuilt(); }  // an alert
};

class AfEquipConfigView {
public:
    static void Open(const Air_Force_Equip_2ConfigLine& row, int32_t strengthenLv, int32_t refineLv) {
        Unbuilt();
    }  // an alert
};

class AfEquipInfoViewByBag {
public:
    static void Open(const Ref<AirplaneEquipInfo>& piece, int32_t serieCount) { Unbuilt(); }  // an alert
};

class AfEquipInfoViewByPlane {
public:
    static void Open(const Ref<AirplaneEquipInfo>& piece, int32_t serieCount) { Unbuilt(); }  // an alert
};

class AfEquipOtherView {
public:
    static void Open(const Ref<AirplaneEquipInfo>& piece, int32_t serieCount) { Unbuilt(); }  // an alert
};

class AirforceChangeEquipView {
public:
    static void Open(int32_t pos, int32_t planeId, const Ref<AirplaneEquipInfo>& piece) { Unbuilt(); }  // an alert
};

class AirforceEquipmentSalesView {
public:
    static void Open(EnumEquipmentSalesTab tab) { Unbuilt(); }  // under the top bar
};

class AirforceMultiLotteryRewardView {
public:
    static void Open(const Ref<PoolRewardViewInterface>& provider, const ItemPresenterInfoList& cards,
                     EProviderType type, const std::string& title) {
        Unbuilt();
    }  // under the top bar
};

class AfEquipLotteryAniView {
public:
    static void Open(const ItemPresenterInfoList& cards, const Ref<ItemPresenterInfo>& reward) {
        Unbuilt();
    }  // no tap beside it closes it
};

class ReEquipCenterView {
public:
    static void Open(EnumEquipCenterTab tab) { Unbuilt(); }  // full screen
    static void ShowTabIfOpen(EnumEquipCenterTab tab) { Unbuilt(); }
};

class AirforceHandBookView {
public:
    static void Open(EnumAirforceHandBookTab tab) { Unbuilt(); }  // full screen
};
