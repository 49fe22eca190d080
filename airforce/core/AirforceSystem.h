#pragma once
// The player's planes.

#include <map>

#include "airforce/core/AirplaneInfo.h"
#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"
#include "engine/reactive/ReactiveProperty.h"

class SFSArray;

enum class EnumEquipmentSalesTab { enEquipmentSales, enBlackMarket };

enum class EnumShowAttrType { All = 2 };

class AirplaneControl {
public:
    ReactiveProperty<int32_t> ShowPlaneId{-1};  // in the city
    RefList<AirplaneInfo> GetAirplanes() const { return Unbuilt(); }
    Ref<AirplaneInfo> GetAirplaneInfo(const std::string& id) const { return Unbuilt(), nullptr; }
    Ref<AirplaneInfo> CreateAirplaneInfo(const std::string& id) const { return Unbuilt(), nullptr; }
    void UpdateAirplaneDict(const SFSArray& planes) { Unbuilt(); }
    void UpdateShowPlaneId(int32_t planeId) { Unbuilt(); }
};

class AirforceSystem : public KelBaseSystem {
public:
    using KelBaseSystem::KelBaseSystem;

    struct {
        void UpdateCommonRefineToolData(const SFSArray& tools) { Unbuilt(); }
    } EquipCtr;
    struct {
        void ShowAirforceEquipmentSalesView(EnumEquipmentSalesTab tab) { Unbuilt(); }
        void OpenAirplaneShowView() { Unbuilt(); }      // on MyAirplane
        void ShowAirforceHandBookView() { Unbuilt(); }  // on enSuit
        void ShowAirforceCenterView() { Unbuilt(); }    // on enGear
        void OpenAirplaneAttributesView(const Ref<AirplaneInfo>& plane, EnumShowAttrType type) { Unbuilt(); }
    } UIController;
    struct {
        std::map<int32_t, Ref<AfScienceModel>> AllSciences;
        Ptr<AfScienceModel> GetAfScienceModelById(int32_t id) const { return Unbuilt(), nullptr; }
        void UpdateData(const SFSObject& data) { Unbuilt(); }
        ReactiveProperty<int32_t> AirforceChance, AirforceTrainTime;
    } AfScienceDataProvider;

    AirplaneControl& AirplaneCtl() { return planes; }
    struct {
        ReactiveProperty<int32_t> AirforceEquipFreeLotteryTimeLeft;
    } AirforceDataProvider;
    struct {
        void SendScienceTrainCommand(Callback<> viewCallback = nullptr) { Unbuilt(); }
    } CommandControl;

private:
    AirplaneControl planes;
};
