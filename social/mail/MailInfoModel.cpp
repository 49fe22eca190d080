#include "social/mail/MailInfoModel.h"

#include <tuple>

#include "alliance/cooperation/AllianceScienceDataProvider.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "app/specs/RewardSpec.h"
#include "assets/content/HotImageDownloader.h"
#include "city/buildings/BuildingSystem.h"
#include "city/rewards/RewardItemFactory.h"
#include "config/combat/ArmsTables.h"
#include "config/combat/MonsterTables.h"
#include "config/general/HotTextureConfig.h"
#include "engine/text/Parse.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "login/session/SessionSystem.h"
#include "player/config/DataConfigModel.h"
#include "social/mail/MailContents.h"
#include "social/mail/MailKinds.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSpec.h"

namespace Mail {

namespace {

using enum EnumMailType;

// Lists show the title of these mails under the sender.
bool IsListedByTitle(EnumMailType type) {
    switch (type) {
        case MAIL_SYSTEM:
        case MAIL_FRESHER:
        case MAIL_WOUNDED:
        case ALL_SERVICE:
        case MAIL_SYSNOTICE:
        case MAIL_SYSUPDATE:
        case MAIL_GIFT:
        case MAIL_ALLIANCE:
        case MAIL_PAY_HISTORY: return true;
        default: return false;
    }
}

// The contents are the data of a battle, which the report's class reads.
bool HasBattleContents(EnumMailType type) { return type == MAIL_BATTLE_REPORT || IsOfArena(type); }

// A report serialized as text, not text that somebody wrote.
bool IsSerializedObject(std::string_view text) {
    return text.starts_with('{') && text.ends_with('}') && text.find("contents") != text.npos;
}

// The smallest comes first: special troops, then by levels from the highest on.
auto SortKeyOf(const ArmsConfigLine& army) {
    const int32_t skill = army.Special_Train_Skill;
    return std::tuple(!army.IsSpec11Army(), !army.IsChristmasArmy(), skill > 0 ? skill : INT32_MAX, -army.Level,
                      army.Arm);
}

}  // namespace

MailInfoModel::MailInfoModel() = default;

// ---- reading ----

void MailInfoModel::RefreshMail(const SFSObject& data) {
    IsReadContent = true;
    ParseFrom(data);
}

void MailInfoModel::ParseFrom(const SFSObject& data) {
    if (!data) return;
    mIsArmySorted = mIsFortSorted = false;
    ParseKind(data);
    ParseSender(data);
    ParsePicture(data);
    data.Take("uid", Uid).Take("u", Uid).Take("version", Version).Take("itemIdFlag", ItemIdFlag);
    data.TakeSeconds("createTime", CreateTime);
    data.Take("pointId", PointId).Take("pointType", PointType).Take("traderAlliance", TraderAlliance);
    data.Take("status", Status).Take("unread", UnRead).Take("save", Save).Take("like", Like);
    data.Take("share", Share).Take("donate", Donate).Take("reply", Reply).Take("rewardStatus", RewardStatus);

    if (const std::string rewards = data.EnsureGetUtfString("rewardId"); !rewards.empty()) ParseReward(rewards);
    if (data.ContainsKey("ra")) ListReward = RewardItemFactory::Parse2RewardList(data.GetSFSArray("ra"));
    if (data.ContainsKey("reward")) ParseReward(data.GetSFSArray("reward"));
    if (data.ContainsKey("sw_item")) {
        data.Take("sw_item", SW_Item);
        AllianceSuperWeaponInfo = Make<AllianceScienceModel>();
        AllianceSuperWeaponInfo->ParseFrom(SW_Item);
    }
    if (data.ContainsKey("contents") && !HasBattleContents(Type)) ParseContents(data.EnsureGetUtfString("contents"));
    RefreshContent(data);
}

void MailInfoModel::ParseKind(const SFSObject& data) {
    if (data.ContainsKey("type")) {
        data.Take("type", Type);
        ChannelId = MailTypeDefines::GetChannelIdByMailType(Type);
    }
    data.Take("title", TitleId);
    if (data.ContainsKey("title") && !TitleId.empty()) Title = Lang::TextOrKey(TitleId);
    if (data.ContainsKey("serverId")) {
        data.Take("serverId", ActualServerId);
        ServerId = ActualServerId == User().SelfServerId ? 0 : ActualServerId;
    }
}

void MailInfoModel::ParseSender(const SFSObject& data) {
    data.Take("fromUid", FromUid).Take("fromUser", FromUser).Take("fromName", FromName).Take("oldName", OldName);
    // Live servers may send the old name; ours doesn't.
    if (data.ContainsKey("oldName") && !OldName.empty()) FromName = OldName;
    data.Take("abbr", Abbr).Take("alliance", Alliance).Take("pic", Pic).Take("picVer", PicVer);
}

void MailInfoModel::ParsePicture(const SFSObject& data) {
    if (!data.ContainsKey("hot_pic") || !data.ContainsKey("hot_pic_md5")) return;
    data.Take("hot_pic", mailPicName).Take("hot_pic_md5", mailPicMd5);
    if (!mailPicName.empty() && !mailPicMd5.empty())
        StaticHotImageConfig::Get().AddHashMapping(mailPicName, mailPicMd5, /*fileLength=*/-1);
}

void MailInfoModel::ParseContents(const std::string& text) {
    ContentsId = Contents = ShowContent = IsSerializedObject(text) ? "" : text;
}

// "goods,200001,3|wood,0,500"
void MailInfoModel::ParseReward(const std::string& rewardId) {
    ListReward.clear();
    for (const std::string_view entry : Split(rewardId, '|')) {
        const std::vector<std::string_view> fields = Split(entry, ',');
        if (fields.size() < 3) continue;
        EnumRewardType type = RewardSpec::GetRewardTypeByName(fields[0]);
        if (type == EnumRewardType::R_GOODS) type = RewardSpec::GetRewardType(TypeExtension::ToInt(fields[1]));
        const auto reward =
            RewardItemFactory::CreateRewardItem(type, TypeExtension::ToLong(fields[2]), std::string(fields[1]));
        if (reward) ListReward.push_back(reward);
    }
}

// Leaves out iron and stone while the player's level is too low for them.
void MailInfoModel::ParseReward(const SFSArray& rewards) {
    Rewards.clear();
    const int32_t baseLevel = BaseLevel();
    const BuildingBaseModel& levels = Tuning().BuildingBase;
    for (const SFSObject& each : rewards.Objects()) {
        const auto reward = Make<MailRewardModel>();
        reward->ParseFrom(each);
        const bool isTooEarly = (reward->Type == EnumRewardType::R_IRON && baseLevel < levels.K3) ||
                                (reward->Type == EnumRewardType::R_STONE && baseLevel < levels.K4);
        if (!isTooEarly && reward->Value != 0) Rewards.push_back(reward);
    }
}

// ---- texts ----

void MailInfoModel::RefreshContent(const SFSObject& data) {
    // These two name the sender as he is called now, the others as he was called then.
    if (Type == MAIL_RESOURCE_HELP || Type == MAIL_ALLIANCE_APPLY) data.Take("fromName", FromName);
    RefreshSender();
    RefreshTextOfType();
    if (ItemIdFlag == 1) RefreshKeyedTexts(data);
    if (IsListedByTitle(Type)) CellDesc = Title;
}

void MailInfoModel::RefreshKeyedTexts(const SFSObject& data) {
    // The reward for killing a world boss: lists show its text, not its title, and the icon of a victory. Live servers
    // may send it; ours doesn't.
    if (TitleId == "137460") {
        IsWorldBossKillRewardMail = true;
        Type = MAIL_WORLD_BOSS;
    }
    if (!TitleId.empty()) Title = Lang::TextOrKey(TitleId);  // again: RefreshTextOfType may have replaced it
    const std::string sender = data.EnsureGetUtfString("fromName");
    if (const std::string name = sender.empty() ? "" : Lang::Find(sender); !name.empty()) FromName = name;
    if (!ShowContent.empty() && ShowContent == ContentsId) ShowContent = Lang::Find(ShowContent);
    RefreshKeyedContents(*this);
}

void MailInfoModel::RefreshSender() {
    const char* sender = KindOf(Type).Sender;
    // The type's sender replaces the name that came with the mail. Only for MAIL_SYSTEM that name has priority.
    if (sender && (Type != MAIL_SYSTEM || FromName.empty())) FromName = Lang::GetString(sender);
    // Live servers may name the sender by a key.
    if (FromName == "easter_event_1" || FromName == "HeroName_2088") FromName = Lang::GetString("HeroName_2088");
}

// Some types have texts of their own. Live servers may send all of these, ours only MAIL_WOUNDED and
// MAIL_RESOURCE_HELP.
void MailInfoModel::RefreshTextOfType() {
    switch (Type) {
        case MAIL_WOUNDED: return RefreshLossesText();
        case MAIL_DIGONG:
        case WORLD_NEW_EXPLORE: Title = Lang::GetString(108675); return;       // "Expedition Report"
        case MAIL_RESOURCE_HELP: CellTitle = Lang::GetString(114121); return;  // "Supplies have arrived"
        case MAIL_DONATE: return RefreshDonationText();
        case MAIL_HEROCOME_REWARD: return RefreshBossRewardText();
        default: return;
    }
}

void MailInfoModel::RefreshLossesText() {
    Title = Lang::GetString(105550);  // "Losses at the hospital"
    // "Your hospital is full: {0:N0} of your wounded troops..."
    if (const std::vector<int64_t> numbers = ParseNumbers<int64_t>(ContentsId, ','); numbers.size() >= 2)
        Contents = ShowContent = Lang::GetString(105551, numbers[0], numbers[1]);
}

// text|giver|alliance|..., where the text is complete, not a key.
void MailInfoModel::RefreshDonationText() {
    ItemIdFlag = 0;
    const std::vector<std::string_view> parts = Split(ContentsId, '|');
    if (parts.size() < 5) return;
    const std::string giver =
        AsTyped(WorldMapSpec::GetFormattedPlayerNameFlat(std::string(parts[2]), std::string(parts[1])));
    Title = Lang::GetString(101007, giver);  // "{0} sent you a gift"
    Contents = ShowContent = Format(parts[0], giver, parts[3], parts[4]);
}

// key|boss, or key|boss|player
void MailInfoModel::RefreshBossRewardText() {
    const std::vector<std::string_view> parts = Split(ContentsId, '|');
    if (parts.size() != 2 && parts.size() != 3) return;
    const auto boss = BossConfig::GetDataById(TypeExtension::ToInt(parts[1]));
    const std::string name = boss ? Lang::GetString(boss->Name) : "", format = Lang::GetString(parts[0]);
    Contents = ShowContent =
        parts.size() == 2 ? Format(format, name) : Format(format, AsTyped(parts[2]), boss ? boss->Level : 0, name);
}

// ---- actions ----

void MailInfoModel::SetMaildRead() {
    UnRead = 0;
    Status = EnumMailStatus::Read;
}

void MailInfoModel::SetMailUnRead(int32_t unRead) {
    UnRead = unRead;
    Status = EnumMailStatus::UnRead;
}

// ---- troops ----

int32_t MailInfoModel::SortArmy(int32_t armyId1, int32_t armyId2) {
    const auto a = ArmsConfig::GetDataById(armyId1), b = ArmsConfig::GetDataById(armyId2);
    if (!a || !b) return (b != nullptr) - (a != nullptr);
    const auto keyA = SortKeyOf(*a), keyB = SortKeyOf(*b);
    return (keyB < keyA) - (keyA < keyB);
}

}  // namespace Mail
