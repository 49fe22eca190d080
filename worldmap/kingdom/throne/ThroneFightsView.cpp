// The chronicle of a throne or turret: who fought for it, and who won.

#include "engine/core/Log.h"
#include "engine/data/JsonValue.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/kingdom/FightInfoModel.h"
#include "worldmap/kingdom/throne/ThroneViews.h"
#include "worldmap/kingdom/throne/WorldMapThroneController.h"

void FightInfoModel::Side::ParseFrom(const JsonValue& side) {
    const CurrentPlayerModel& me = Me();
    const std::string name = side["name"].ToText(), allianceId = side["allianceId"].ToText();
    ShowName = WorldMapSpec::GetFormattedPlayerNameFlat(side["abbr"].ToText(), name);
    // The player's own name or their alliance is enough. Empty values are ruled out first, as
    // otherwise a player without an alliance would count as being on the side of everyone else
    // without one.
    IsMine = (!name.empty() && name == me.Name.Value()) ||
             (!me.AllianceId.Value().empty() && allianceId == me.AllianceId.Value());
    IsTeam = side["team"].ToInt() != 0;
}

// The record doesn't name the building, so BuildingName has to be set by the caller before Text is
// used; OnReply does so.
void FightInfoModel::ParseFrom(const JsonValue& fight) {
    Type = static_cast<int32_t>(fight["type"].ToInt());
    Time = fight["time"].ToLong();
    Attacker.ParseFrom(fight["att"]);
    Defender.ParseFrom(fight["def"]);
}

std::string FightInfoModel::Text() const {
    const std::string attacker = AsTyped(Attacker.ShowName), defender = AsTyped(Defender.ShowName);
    switch (Type) {
        case Occupied:
            // "{0} has taken the empty {1}."
            if (defender.empty()) return Lang::GetString("110111", attacker, BuildingName);
            // "{0} and allies have taken the {1} from {2}.", "{0} has taken the {1} from {2}."
            return Lang::GetString(Attacker.IsTeam ? "110106" : "110105", attacker, BuildingName, defender);
        // These texts name the winner first, so the defender is {0} here. The choice between them
        // still depends on whether the attacker came as a team.
        case Defended:
            // "{0} has held the {2} against a rally of {1}.", "{0} has held the {2} against {1}."
            return Lang::GetString(Attacker.IsTeam ? "110108" : "110107", defender, attacker, BuildingName);
        // Here the record names the holder as the attacker.
        case Kept: return Lang::GetString("110109", attacker, BuildingName);  // "{0} has kept the {1} until..."
        // The row still appears, with its time and an empty text, and Style gives it the neutral
        // white.
        default: Log::Error("Unknown kind of record: {0}", Type); return "";
    }
}

// What is good for the player's side is green, and what is bad red.
TextStyleEnum FightInfoModel::Style() const {
    // Green whoever the holder is; neither side is looked at.
    if (Type == Kept) return TextStyleEnum::New_Green_Normal_;
    if (Type != Occupied && Type != Defended) return TextStyleEnum::White_Normal_;
    const bool hasAttackerWon = Type == Occupied;
    // The defender is tested first, which decides when both sides count as the player's: a throne
    // that was taken is then red, one that was held green.
    if (Defender.IsMine) return hasAttackerWon ? TextStyleEnum::New_Red_Normal_ : TextStyleEnum::New_Green_Normal_;
    if (Attacker.IsMine) return hasAttackerWon ? TextStyleEnum::New_Green_Normal_ : TextStyleEnum::New_Red_Normal_;
    return TextStyleEnum::White_Normal_;
}

namespace {

class ThroneHistoryKingItem : public UIItem {
public:
    void Binding(const FightInfoModel& fight) {
        mTimeText->SetText(TimeHelper::GetGameSampleTimeString(static_cast<double>(fight.Time / 1000)));
        mInfoText->SetText(fight.Text());
        mInfoText->SetStyle(fight.Style());
    }

private:
    void OnBind(Binder& node) override { node("TimeText", mTimeText)("InfoText", mInfoText); }

    Ref<StyledText> mTimeText, mInfoText;
};

}  // namespace

void ThroneHistoryKingView::OnBind(Binder& node) {
    node("TableView", mFights);
    node("NoRecordText", mNoRecordText);
}

void ThroneHistoryKingView::Open(EnumTileType tileType, int64_t locationID, const std::string& buildingName) {
    // For the throne itself the name passed in is ignored in favour of a fixed text. Other kinds,
    // such as turrets, show the name they are given.
    OpenAlert<ThroneHistoryKingView>()->Request(
        tileType, locationID, tileType == EnumTileType::Throne ? Lang::GetString("110172") : buildingName);  // "Throne"
}

void ThroneHistoryKingView::Open(const SmallThroneTileModel& throne) {
    OpenAlert<ThroneHistoryKingView>()->Request(EnumTileType::SmallThrone, throne.LocationId, throne.ThroneName());
}

void ThroneHistoryKingView::Request(EnumTileType tileType, int64_t locationID, const std::string& buildingName) {
    // The name is captured by value, as the reply comes later, when the caller's string may be
    // gone.
    const auto onReply = [this, buildingName](const SFSObject& reply) { OnReply(reply, buildingName); };
    Systems().WorldMap()->ThroneController().RequestFights(tileType, locationID, {this, onReply});
}

void ThroneHistoryKingView::OnReply(const SFSObject& reply, const std::string& buildingName) {
    std::vector<FightInfoModel> fights;
    std::vector<std::string> records;
    // Without this entry the list stays empty, and the view shows the text for no records.
    reply.Take("result", records);
    // Each record is a JSON text of its own, parsed in its own Guard. The fight is added as the
    // last step, so a record that throws halfway leaves no half-filled row.
    for (const std::string& record : records)
        Guard("a fight for a throne", [&] {
            FightInfoModel fight;
            fight.ParseFrom(JsonValue::Parse(record));
            fight.BuildingName = buildingName;
            fights.push_back(fight);
        });
    ShowRows<ThroneHistoryKingItem>(mFights, fights);
    // Goes by the fights that could be read, not by the records sent: if none was readable, the
    // text appears too.
    mNoRecordText->SetActive(fights.empty());
}
