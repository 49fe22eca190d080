/*
 * Turns the server's reply about a kingdom into its model, and finds the holder of an office, the
 * current totem and the offer for a buff in it. KindomOfficerModel::ParseFrom leads: it reads the
 * plain fields and lists, then hands each nested object to the part that it belongs to. Several
 * parts return at once when their object is missing and so keep their defaults. The order of the
 * steps matters for totems, whose texts need the effect and whose marks need the finished list.
 */
#include "worldmap/kingdom/KindomOfficerModel.h"

#include "app/localization/Lang.h"
#include "config/combat/HeroSkillTables.h"
#include "config/general/PresentationTables.h"
#include "effects/GameEffectSpec.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"

void ThroneInfoModel::ParseFrom(const SFSObject& data) {
    // Without "throne_info" the fields keep their defaults, as the caller has only just made the
    // object.
    if (!data) return;
    TakeTimes(data);
    data.Take("allianceName", AllianceName).Take("allianceIcon", AllianceIcon).Take("announce", Announce);
    data.Take("king_point_id", KingPointId);
}

void OfficersModel::ParseFrom(const SFSObject& data) {
    data.Take("positionId", PositionId).Take("uid", Uid).Take("name", Name).Take("abbr", Abbr);
    data.Take("pic", Pic).Take("picVer", PicVer).Take("time", Time);
    data.Take("chNameFlag", ChNameFlag).Take("chBannerFlag", ChBannerFlag).Take("chThronePicFlag", ChThronePicFlag);
}

void KingHistoryModel::ParseFrom(const SFSObject& data) {
    data.Take("kPeriodId", KPeriodId).Take("kTime", KTime).Take("kUid", KUid).Take("kName", KName);
    data.Take("kAbbr", KAbbr).Take("kPic", KPic).Take("kPicVer", KPicVer);
}

void KingBuffModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("b", Value).Take("lm", EffectTime).Take("g", Gold).Take("point", Score);
    data.Take("cold_t", ColdTime).Take("cold_et", ColdEndTime).Take("money", Money).Take("i18n", I18n);
}

// ---- totems ----

void TotemModel::ParseFrom(const SFSObject& data) {
    // The effect's id and value have to be read before TotemDesc is built below, since that text
    // names the effect and its value.
    data.Read("id", TotemId).Read("icon", TotemIcon).Read("ev", EffectValue);
    EffectId = NumberOrZero(data.EnsureGetUtfString("e_id"));
    const std::string name = data.EnsureGetUtfString("name"), desc = data.EnsureGetUtfString("desc");
    // The server sends keys of texts, not the texts. A missing key gives an empty text instead of
    // a lookup.
    TotemName = name.empty() ? "" : Lang::GetString(name);
    TotemDesc =
        desc.empty() ? "" : Lang::GetString(desc, GameEffectSpec::EffectName(GameEffect{EffectId}), EffectValue);
}

// If two totems have one id, the later one counts.
Ptr<TotemModel> KingTotemModel::Find(const std::string& id) const {
    for (auto totem = TotemModels.rbegin(); totem != TotemModels.rend(); ++totem)
        if ((*totem)->TotemId == id) return *totem;
    return nullptr;
}

void KingTotemModel::SetCurrent(const std::string& id) {
    // Has to come first, because CurModel() searches by CurTotemId.
    CurTotemId = id;
    const Ptr<TotemModel> current = CurModel();
    // Compares the objects, not their ids, so of two totems with one id only the one that Find
    // returns is marked. An unknown id gives null and clears every mark.
    for (const Ref<TotemModel>& totem : TotemModels) totem->IsCur = totem == current;
}

void KingTotemModel::ParseFrom(const SFSObject& data) {
    if (!data) return;
    data.Take("id", CurTotemId).Take("status", Status).Take("flag", TotemModels);
    data.Take("cur_id", SelfTotemId);  // which acts on the player; "id" is the kingdom's
    // Without a totem of his own the player gets the kingdom's, so SelfModel() and Shown() still
    // find one.
    if (SelfTotemId.empty()) SelfTotemId = CurTotemId;
    // Only now are both the id and the list there, which SetCurrent needs to set IsCur.
    SetCurrent(CurTotemId);
}

// ---- rules: here, a value that the server leaves out becomes 0 ----

void ThroneOptRuleModel::ParseFrom(const SFSObject& data) {
    if (!data) return;
    data.Read("ct1", ct1).Read("ot1", ot1).Read("ct2", ct2).Read("ot2", ot2);
    data.Read("p1", p1).Read("p2", p2).Read("p3", p3).Read("p4", p4);
}

void ThroneTimeModel::ParseFrom(const SFSObject& data) {
    // Without "k_f_t" IsSetTime stays true, so the king isn't offered a choice of time.
    if (!data) return;
    data.Read("set_time", IsSetTime).Read("e_t", EndSetTime).Read("d_t", DefaultSetTime);
    SetTimeList.Clear();
    // Here the first of two offers with one id counts, unlike with totems: a=100, b=200, a=300
    // leaves a=100 and b=200.
    for (const SFSObject& offer : data.GetSFSArray("t_a").Objects())
        if (const std::string id = offer.EnsureGetUtfString("id"); !SetTimeList.Has(id))
            SetTimeList.Set(id, offer.EnsureGetInt("t"));
}

// ---- the whole reply ----

Ptr<OfficersModel> KindomOfficerModel::HolderOf(int32_t officeId) const {
    // The office comes as text and is compared as a number. An office that nobody holds gives
    // null, so callers must test the result, also that of King().
    for (const Ref<OfficersModel>& officer : Officers)
        if (ParseNumber<int32_t>(officer->PositionId) == officeId) return officer;
    return nullptr;
}

Ptr<OfficersModel> KindomOfficerModel::King() const { return HolderOf(OfficersModel::KingId); }

Ref<KingBuffModel> KindomOfficerModel::BuffOf(const Kingdom_Thron_BuffConfigLine& row) const {
    const auto offered =
        std::ranges::find_if(KingBuffs, [&](const auto& buff) { return ParseNumber<int32_t>(buff->Id) == row.Id; });
    // A buff that isn't on offer gets a fresh model without price or times, so callers always have
    // something to show. One that is on offer is the object in KingBuffs itself, not a copy.
    const Ref<KingBuffModel> buff = offered == KingBuffs.end() ? Make<KingBuffModel>() : *offered;
    // Parsing doesn't fill Config, and without it IsDecreeBuff() is false.
    buff->SetConfigData(row.Id);
    return buff;
}

void KindomOfficerModel::ParseFrom(const SFSObject& data) {
    // Made before parsing, so that after a reply ThroneInfo is there even if "throne_info" was
    // missing.
    ThroneInfo = Make<ThroneInfoModel>();
    ThroneInfo->ParseFrom(data.GetSFSObject("throne_info"));
    data.Take("kingdomName", KingdomName).Take("banner", Banner).Take("king_buff", KingBuffs).Take("list", List);
    data.Take("officers", Officers).Take("resIndex", ResIndex).Take("thronePic", ThronePic);
    KingTotemModel.ParseFrom(data.GetSFSObject("king_flag"));
    ThroneTimeModel.ParseFrom(data.GetSFSObject("k_f_t"));
    RuleModel.ParseFrom(data.GetSFSObject("king_rule"));
    // Comes last, so whoever reacts to the new score finds the rest of the reply in place.
    KingScore.SetValue(data.EnsureGetLong("king_score"));
}
