#pragma once
// The boosts from the territory of the player's alliance, as rows of a list.

#include "app/KelBaseSystem.h"

class BuffSystem;

// No reply brings super weapons or bases now, so their rows are never made.
enum class EnumAllianceBuffCellType {
    None = 0,
    Title,
    TerritoryBuff,
    SuperWeapon,
    SuperBaseBuff,
    TerritoryBuffGuide,  // guides say how to get what is missing
    SuperWeaponGuide,
    SuperBaseBuffGuide
};

struct AllianceBuffCellData {
    EnumAllianceBuffCellType Type{};
    std::string Title, Desc, IconName;  // ready to show
    int64_t Time = 0;                   // its end, in world seconds
    int64_t Point = 0;                  // on the map
    // Of a guide: the alliance has researched such a boost, and has its fortress.
    bool Researched = false, HasCorpsCommand = false;

    bool IsGuide() const { return Type >= EnumAllianceBuffCellType::TerritoryBuffGuide; }
    bool IsBuff() const { return Type >= EnumAllianceBuffCellType::TerritoryBuff && !IsGuide(); }
};

class AllianceBuffCellDataController : public KelSystemController<BuffSystem> {
public:
    using KelSystemController::KelSystemController;

    std::vector<AllianceBuffCellData> ListAllianceBuffCellData;
    bool HasActivedBuff() const;  // the list has more than titles: boosts, or how to get them

    void SendAllianceScienceBuffCommand(Callback<> onDone);
    void InitData(const SFSObject& param);

private:
    void OnUnloaded() override { ListAllianceBuffCellData.clear(); }
    void AddBuff(std::string_view title, std::string_view desc, std::string_view value, std::string_view icon);
};
