// Notices: somebody has scouted the player, or his troops have taken a place.

#include "app/localization/Lang.h"
#include "engine/text/Parse.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "social/reports/ScoutReport.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/TileType.h"
#include "worldmap/core/WorldMapSpec.h"

namespace Mail {

namespace {

using enum EnumTileType;

constexpr int32_t arenaKingdom = 999;  // only in notices: scouts' reports have the battlefield's own number

const char* TitleOfScoutedPlace(EnumTileType place, bool isOfArena) {
    switch (place) {
        case Throne: return isOfArena ? "1055671" : "1055677";  // "The arena's throne was scouted", "The throne..."
        case Trebuchet: return "105567";                        // "Your turret was scouted"
        default: return "105523";                               // "Your city was scouted"
    }
}

}  // namespace

// ---- he was scouted ----

// Sets all texts itself: the base's rules don't apply.
void MailDetectedReportInfoModel::RefreshContent(const SFSObject&) {
    Contents = ItemIdFlag == 1 ? TakeKeyAndScout() : TakePlace();
    CellTitle = Title;
    CellDesc = Contents;
    // "Super weapon scouted". Live servers may send it.
    if (TitleId != "119412") return;
    CellTitle = Lang::GetString(Lang::ScoutReport);
    FromName = Lang::GetString("HeroName_2088");  // "Nora Swift"
    CellDesc = Title;
}

// Live servers may send it so.
std::string MailDetectedReportInfoModel::TakeKeyAndScout() {
    const std::vector<std::string_view> parts = Split(ContentsId, '|');
    if (!ContentsId.starts_with("105554") || parts.size() < 2) return "";  // "{0} has scouted you."
    FromName = Lang::GetString(Lang::ScoutReport);
    return Lang::GetString(parts[0], AsTyped(parts[1]));
}

std::string MailDetectedReportInfoModel::TakePlace() {
    const EnumTileType place{NumberOrZero(TitleId)};  // in this mail, the title is the place's kind
    FromName = Lang::GetString(Lang::ScoutReport);
    Title = Lang::GetString(TitleOfScoutedPlace(place, ServerId == arenaKingdom));
    if (const auto parts = Split(ContentsId, '|'); parts.size() == 4) PointId = TypeExtension::ToInt(parts[3]);
    return TextOfPlace();
}

// The contents are "scout|kind of place|...|place", as our game server sends them, or "key|scout", or only the scout's
// name.
std::string MailDetectedReportInfoModel::ScoutName() const {
    const std::vector<std::string_view> parts = Split(ContentsId, '|');
    if (parts.empty()) return "";
    return std::string(parts.size() == 2 ? parts[1] : parts[0]);
}

std::string MailDetectedReportInfoModel::TextOfPlace() const {
    const std::vector<std::string_view> parts = Split(ContentsId, '|');
    if (ContentsId.empty() || parts.size() > 4) return "";
    if (parts.size() == 1) return Lang::GetString(105524, AsTyped(ContentsId));  // "{0} has scouted you."
    if (parts.size() == 2) return Lang::GetString(parts[0], AsTyped(parts[1]));
    switch (EnumTileType{TypeExtension::ToInt(parts[1])}) {
        case City: return Lang::GetString(137429, AsTyped(parts[0]));      // "{0} has scouted your city."
        case Camp: return Lang::GetString(137431, AsTyped(parts[0]));      // "{0} has scouted your camp."
        case Resource: return Lang::GetString(137430, AsTyped(parts[0]));  // "{0} has scouted your troops..."
        case Throne:
            return ServerId == arenaKingdom
                       ? Lang::GetString(1055241, AsTyped(parts[0]))   // "{0} has scouted the arena's throne."
                       : Lang::GetString(1055242, AsTyped(parts[0]));  // "{0} has scouted the throne."
        case SmallThrone: return Lang::GetString("being_investigated", Lang::GetString("sub_base"));
        default: return Lang::GetString(105524, AsTyped(parts[0]));  // "{0} has scouted you."
    }
}

// ---- his troops have taken a place ----

void MailOccupyReportInfoModel::ParseFrom(const SFSObject& data) {
    data.Take("ckf", Ckf).Take("user", MailUserInfo).Take("arms", Arms);
    MailInfoModel::ParseFrom(data);
}

void MailOccupyReportInfoModel::RefreshContent(const SFSObject& data) {
    MailInfoModel::RefreshContent(data);
    FromName = Lang::GetString(105536);  // "Occupation Report"
    switch (EnumTileType{PointType}) {
        case Trebuchet:
            Title = Lang::GetString(105711);     // "The turret is occupied"
            CellDesc = Lang::GetString(105713);  // "Your troops hold the turret."
            break;
        case Throne:
            Title = Lang::GetString(105710);     // "The throne is occupied"
            CellDesc = Lang::GetString(105712);  // "Your troops hold the throne."
            break;
        default:
            Title = Lang::GetString(105537);  // "Place taken"
            CellDesc = WorldMapSpec::GetFormattedLocation(PointId, 0, WorldMapSpec::EnumLocationFormat::Bracket);
    }
    CellTitle = Title;
}

}  // namespace Mail
