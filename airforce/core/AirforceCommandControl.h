#pragma once
// The air force's requests. Each books all results itself, including costs that the reply doesn't mention: tickets,
// stones, gold for bag space, items for identifying and resetting. Views only watch the models. `onEnd` is called at
// the end of the request, even after a refusal. Game servers expect ids as texts, except the "plane" of components.

#include "airforce/core/AirplaneInfo.h"
#include "net/data/SFSObject.h"

class AirforceCommandControl : public KelSystemController<AirforceSystem> {
public:
    using KelSystemController::KelSystemController;
    using Uuids = std::vector<std::string>;
    using Cards = ItemPresenterInfoList;

    // ---- planes ----
    void SendGetMyAirplaneListData(Callback<> callback);  // both lists of the plane shop
    void SendAirforceAssembleCommand(const std::string& planeId, Callback<> callback = nullptr);
    // Lets it guard a zone, or calls it back.
    void SendAirplaneStationCommand(const std::string& planeId, EnumAirplaneState status,
                                    Callback<> callback = nullptr);
    void SendAirplaneShowCommand(const std::string& planeId);  // in the city
    // The callback gets the multipliers of the lucky hits.
    void SendUpgradePlane(const Ref<AirplaneInfo>& plane, int32_t levelUpItem, int32_t times,
                          Callback<std::vector<int32_t>> callback = nullptr);
    // `useNewTool`: 0 or 1, which of the two ways to pay he has chosen.
    void SendUpgradeStar(const Ref<AirplaneInfo>& plane, const std::vector<int32_t>& upStarItems, int32_t useNewTool,
                         Callback<> callback = nullptr);
    void SendActiveCore(const Ref<AirplaneInfo>& plane, const std::string& coreId, const std::vector<int32_t>& items,
                        Callback<> callback = nullptr);
    void SendUpgradeCore(const Ref<AirplaneInfo>& plane, const std::string& coreId, int32_t levelUpItem, int32_t times,
                         Callback<> callback = nullptr);

    // ---- research ----
    void SendScienceTrainCommand();             // earns points
    void BookTraining(const SFSObject& reply);  // also for trainings that other features have requested
    void SendAirforceScienceUpgradeCommand(const std::string& scienceId, Callback<> callback = nullptr);
    void SendBigBookSkillUpgradeCommand(const std::string& scienceId, Callback<> callback = nullptr);
    void SendScienceResetCommand(const std::string& planeId, Callback<> callback = nullptr);
    void SendAirforceUseActiveSkillCommand(const std::string& scienceSkillId, Callback<> callback = nullptr);

    // ---- equipment ----
    void SendAirplaneChangeEquip(const std::string& uuid, int32_t pos, int32_t planeId,  // -1 takes it off
                                 Callback<> callback = nullptr);
    void SendApEquipStrengthenCommand(const std::string& equipUuid, const std::string& itemUuid, int32_t levels,
                                      Callback<SFSObject> callback = nullptr);
    void SendAirplaneEquipRefineCommand(const Uuids& materials, const std::string& uuid);
    void SendAirplaneEquipNewToolRefineCommand(const std::string& uuid);
    // The callback gets the change of his power, to be shown after the animation.
    void SendAirplaneEquipIdentifyCommand(const std::string& uuid, Callback<int64_t> callback = nullptr,
                                          Callback<> onEnd = nullptr);
    void SendAirplaneEquipResetIdentifyCommand(const std::string& uuid, Callback<> callback = nullptr);
    // The callback gets true when they were recycled; for a preview, false and the yield.
    void SendResolveAirForceEquipBatchCommand(const Uuids& uuids, bool preview, Callback<bool, Cards> callback);

    // ---- components. `tetris` has "uuid", "x", "y" and "plane" of all that shall lie on the board ----
    void SendBuildTetrisCommand(const SFSArray& tetris, int32_t planeId, Callback<> callback = nullptr);
    // Fuses them into others.
    void SendResolveAirForceComponetBatchCommand(const Uuids& uuids, Callback<> callback = nullptr);
    void SendResolveAirForceTetrisRewardPoolCommand(Callback<Cards> callback);  // what fusing can give

    // ---- lotteries, the store and the bag ----
    void SendGetEquipsSellInfoCommand(Callback<> callback);  // asks for the lotteries
    // Draws from the permanent lottery. `uuid` is that of the tickets. The callback gets the prizes, or an error code.
    void SendAirplaneEquipSaleCommand(const std::string& uuid, int32_t times, bool free,
                                      Callback<Cards, std::string> callback, Callback<> onEnd = nullptr);
    // `type`: an EnumAfLotteryModelTpe.
    void SendAirEquipsActivityLotteryCommand(const std::string& uuid, int32_t type, Callback<Cards> callback,
                                             Callback<> onEnd = nullptr);
    void SendEquipStoreOpenCommand(Callback<SFSObject> callback);  // asks for its goods
    void SendEquipStoreBuyCommand(const std::string& itemId, int32_t count, int32_t price,
                                  Callback<bool> callback = nullptr);
    void SendBuyEquipSpaceCommand(Callback<bool> callback = nullptr);

    // ---- for the event that exchanges equipment ----
    // `type`: 1 if the pieces exchange all of their levels, 0 if only a part.
    static void SendEquipExchangeHandleCommand(int32_t type, const std::string& firstId, const std::string& secondId,
                                               Callback<SFSObject> onReply);

private:
    enum class PowerShown { Silently, IfChanged, Always };

    void Book(const SFSObject& reply, PowerShown shown = PowerShown::IfChanged);
    void BookPower(int64_t power, PowerShown shown);
    Callback<SFSObject> BookThen(Callback<> then);  // for replies that need nothing else
};
