#pragma once
// The kingdom and its government: its throne, name and flag, the holders of its offices, and what the king grants.

#include "config/general/KingdomTables.h"
#include "engine/core/OrderedMap.h"
#include "engine/reactive/ReactiveProperty.h"
#include "net/data/SFSObject.h"
#include "worldmap/kingdom/throne/ThroneCalendar.h"

class KingdomManagerBuffInfo;
struct OfficeConfigLine;

struct ThroneInfoModel : Counted, ThroneCalendar {
    std::string AllianceName, AllianceIcon;  // of the king
    std::string Announce;                    // the king's notice to the kingdom
    int64_t KingPointId = 0;                 // where the king's city stands

    void ParseFrom(const SFSObject& data);
};

// An office and who holds it.
struct OfficersModel : ISFSModel {
    static constexpr const char* King = "216000";
    static constexpr int32_t KingId = 216000, FirstPunishment = 216009;  // the offices between them are honours

    std::string PositionId, Uid, Name, Abbr, Pic;
    int32_t PicVer = 0;
    int64_t Time = 0;                               // milliseconds
    int32_t ChNameFlag = 0;                         // 1: the king has renamed the kingdom, which is possible once
    int32_t ChBannerFlag = 0, ChThronePicFlag = 0;  // as sent; nothing reads them

    void ParseFrom(const SFSObject& data) override;
};

// A past reign, or the current one.
struct KingHistoryModel : ISFSModel {
    int64_t KPeriodId = 0, KTime = 0;  // its number; when it began, in milliseconds
    std::string KUid, KName, KAbbr, KPic;
    int32_t KPicVer = 0;

    void ParseFrom(const SFSObject& data) override;
};

// What the king can grant: a buff, or a decree.
class KingBuffModel : public ISFSModel {
public:
    std::string Id;
    Ptr<const Kingdom_Thron_BuffConfigLine> Config;
    int32_t Value = 0;
    int32_t EffectTime = 0, ColdTime = 0;  // seconds
    int64_t ColdEndTime = 0;               // world seconds
    int32_t Gold = 0, Score = 0;           // its price
    // As sent; nothing reads these two.
    int32_t Money = 0;
    std::string I18n;

    void SetConfigData(int32_t id) { Config = Kingdom_Thron_BuffConfig::GetDataById(id); }
    static bool IsDecreeBuff(int32_t id) { return id > 199; }  // as the table numbers them
    bool IsDecreeBuff() const { return Config && IsDecreeBuff(Config->Id); }

    void ParseFrom(const SFSObject& data) override;
};

struct TotemModel : ISFSModel {
    std::string TotemId, TotemIcon;
    std::string TotemName, TotemDesc;  // ready to show
    int32_t EffectId = 0, EffectValue = 0;
    bool IsCur = false;

    void ParseFrom(const SFSObject& data) override;
};

struct KingTotemModel {
    std::string CurTotemId, SelfTotemId;  // the kingdom's, and the one that acts on the player
    int32_t Status = 0;                   // 0: it may be changed
    RefList<TotemModel> TotemModels;

    Ptr<TotemModel> CurModel() const { return Find(CurTotemId); }
    Ptr<TotemModel> SelfModel() const { return Find(SelfTotemId); }
    Ptr<TotemModel> Shown() const { return SelfModel() ? SelfModel() : CurModel(); }
    void SetCurrent(const std::string& id);
    void ParseFrom(const SFSObject& data);

private:
    Ptr<TotemModel> Find(const std::string& id) const;
};

struct ThroneOptRuleModel {  // numbers of the rules' text
    // ct and ot: of the war's two stages; p1 to p3: of the treasury; p4: of the decrees.
    int32_t ct1 = 0, ot1 = 0, ct2 = 0, ot2 = 0, p1 = 0, p2 = 0, p3 = 0, p4 = 0;
    void ParseFrom(const SFSObject& data);
};

// When the next war may begin: world seconds.
struct ThroneTimeModel {
    bool IsSetTime = true;                         // the king has chosen
    int32_t EndSetTime = 0, DefaultSetTime = 0;    // until when the king can choose; when it begins otherwise
    OrderedMap<std::string, int32_t> SetTimeList;  // what the king may choose from, by its id
    void ParseFrom(const SFSObject& data);
};

// Each reply creates a new one, so views always read the controller's current model and keep no part of it.
struct KindomOfficerModel {
    bool IsWhereHeIs = false;         // the kingdom is the one where the player is, not another that he looks at
    Ref<ThroneInfoModel> ThroneInfo;  // none until the kingdom is known
    std::string KingdomName, Banner, ThronePic;
    int32_t ResIndex = 0;  // as sent; nothing reads it, nor ThronePic
    RefList<KingBuffModel> KingBuffs;
    RefList<KingHistoryModel> List;  // the reigns, the latest first
    RefList<OfficersModel> Officers;
    ::KingTotemModel KingTotemModel;
    ::ThroneTimeModel ThroneTimeModel;
    ThroneOptRuleModel RuleModel;
    ReactiveProperty<int64_t> KingScore;  // pays for decrees
    // What its king has granted. Of another kingdom than that where the player is, only the resource is told.
    Ref<KingdomManagerBuffInfo> Granted;

    Ptr<OfficersModel> HolderOf(int32_t officeId) const;
    Ptr<OfficersModel> King() const;
    Ref<KingBuffModel> BuffOf(const Kingdom_Thron_BuffConfigLine& row) const;  // a new one for one that isn't on offer
    void ParseFrom(const SFSObject& data);
};
