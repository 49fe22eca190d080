#pragma once
// The lines of the lord's page, area by area: power, battles and bonuses. The client works out each value; where the
// server has told its own figure, that one is shown.

#include <map>

#include "app/KelBaseSystem.h"
#include "config/general/PlayerTables.h"
#include "engine/core/OrderedMap.h"

class PlayerModel;
class PlayerSystem;

struct RoleCellModel {
    enum class Kind { BigTitle, Data };
    Kind Type;
    std::string Label, Value;
};

class LordDetailConfigProvider : public KelSystemController<PlayerSystem> {
public:
    using KelSystemController::KelSystemController;
    using Line = LorddetailsConfigLine;

    void GetLordDetailData(Callback<> onDone);  // asks for the server's figures; calls back when it has some
    std::vector<RoleCellModel> GetLordAttrListByAreaType(EnumLordDetailsAreaType area);
    static std::vector<RoleCellModel> GetLordAttrListBattleStatus(const PlayerModel& player);  // of anybody

    static std::vector<const Line*> GetIDListByAreaType(EnumLordDetailsAreaType area);  // its title first
    static std::string FormatValue(const Line& row, double value);
    std::string GetAttributeEffectValue(const Line& row);
    std::string GetDiffValueDebugStr() const;  // the rows in which client and server differ; nobody calls it yet

private:
    bool IsHidden(const Line& row) const;
    void NoteDifference(const Line& row, const std::string& client, const std::string& server);

    std::map<std::string, float> mServerFigures;        // by the rows' ids
    OrderedMap<std::string, std::string> mDifferences;  // by their labels
};
