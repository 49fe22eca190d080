/*
 * Turns the ids that tasks carry as text into localized names. The functions keep no state and
 * don't depend on each other, so a name follows the language and data at the moment of the call.
 * Some build a localization key straight from the id; the rest parse it to a number or hand it to
 * the feature that owns the thing. Where such a lookup finds no row or model, the result is an
 * empty string.
 */
#include "progression/quests/jumps/QuestSubjects.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/heroes/crazyrobot/CrazyRobots.h"
#include "airforce/core/AirforceSystem.h"
#include "app/localization/Lang.h"
#include "app/specs/ResourceSpec.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/research/PrecisionScienceDataProvider.h"
#include "city/research/ScienceRootCfg.h"
#include "city/research/ScienceSystem.h"
#include "config/combat/ArmsTables.h"
#include "config/general/PlayerTables.h"
#include "config/general/ResearchTables.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "heroes/core/posts/HeroOfficer.h"

namespace QuestSubjects {

using TypeExtension::ToInt;

std::string Hero(const std::string& id) { return Lang::GetString("HeroName_" + id); }
std::string GuardPost(const std::string& id) { return Lang::GetString("big_tile_title_" + id); }
std::string Officer(const std::string& id) {
    return HeroOfficerSpec::GetOfficerName(static_cast<EnumOfficer>(ToInt(id)));
}
std::string Robot(const std::string& id) {
    const Ref<CrazyRobot::CrazyRobotModel> robot = CrazyRobot::GetRobot(id);
    return robot ? robot->Name() : "";
}

std::string Plane(const std::string& id) {
    Ptr<AirforceSystem> airforce = Systems().Airforce();
    // The plane is built from its id, not searched for among his own. Without the airforce system
    // there is no plane, and so no name.
    const Ref<AirplaneInfo> plane = airforce ? airforce->AirplaneCtl().CreateAirplaneInfo(id) : nullptr;
    return plane ? plane->Name() : "";
}

std::string Resource(const std::string& id) {
    return ResourceSpec::GetResourceNameByType(EnumWorldResourceType(ToInt(id)));
}

// A few buildings have another name once they stand.
std::string Building(const std::string& id) {
    const auto type = EnumBuildingType(ToInt(id));
    // The highest standing building gives the name. When none of this type stands, a default model
    // made from the type alone supplies it, so tasks to build the first one have a name too.
    const auto standing = City().getMaxLvBuildByType(type);
    return standing ? standing->DisplayName() : Make<DefaultDisplayModel>(type)->DisplayName();
}

std::string Skin(const std::string& id) {
    const auto row = IndividuationConfig::GetDataById(ToInt(id));
    return row ? Lang::GetString(row->Name) : "";
}

std::string Strength(const std::string& id) {
    const auto row = Soldier_StrengthConfig::GetDataById(ToInt(id));
    return row ? Lang::GetString(row->Name) : "";
}

std::string Research(const std::string& id) {
    const auto row = ScienceRootCfg_V2::GetDataById(ToInt(id));
    if (!row) return "";
    Ptr<ScienceSystem> science = Systems().Science();
    // Groups of precision science are named by type alone, others by level and type. A row with Lv
    // 2 and Type 3 gives "science_type_3" in the first case and "science_lv_type_2_3" in the
    // second.
    if (science->PrecisionDataProvider().IsPrecisionScienceGroup(row->Id))
        return Lang::GetString(Format("science_type_{0}", row->Type));
    return Lang::GetString(Format("science_lv_type_{0}_{1}", row->Lv, row->Type));
}

std::string Event(const std::string& id) {
    const Ptr<ActivityInfo> event = GetActivityInfoByType(EnumActivityEventType(ToInt(id)));
    return event ? event->DisplayName() : "";
}

}  // namespace QuestSubjects
