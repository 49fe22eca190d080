#pragma once
// The planes' windows, as the air force opens them.

#include "airforce/core/AirplaneInfo.h"
#include "engine/core/Unbuilt.h"

class AirplaneShopViewV2 {
public:
    static void Open(EnumAirplaneShopTab tab) { Unbuilt(); }  // full screen
};

class MyAirplaneInfoView {
public:
    static void Open(const Ref<AirplaneInfo>& plane) { Unbuilt(); }  // on enHeXin
};

class ShopAirplaneInfoView {
public:
    static void Open(const Ref<AirplaneInfo>& plane) { Unbuilt(); }  // under the top bar
};

class AirplaneUpgradeView {
public:
    static void Open(const Ref<AirplaneInfo>& plane, EnumAirplaneUpgradeTab tab) { Unbuilt(); }  // full screen
};

class AirforceScienceUpView {
public:
    static void Open(const Ref<AfScienceModel>& science) { Unbuilt(); }  // an alert
};

class OtherAirforceScienceInfoView {
public:
    static void Open(const Ref<AfScienceModel>& science) { Unbuilt(); }  // an alert
};

class AirforceTechTrainAni {
public:
    static void Open(int32_t critical, int64_t points) { Unbuilt(); }  // an alert
};

class AirplaneInfoViewV2 {
public:
    static bool IsOnTop() { return Unbuilt(); }  // of the views with the top bar; or one derived from it
};
