#pragma once
// The settings that officers change. All but the ranks' names reach the record only with the server's next update.

#include "alliance/core/AllianceAuthorityMgr.h"

enum class EnumAllianceSetting : int32_t {
    None = -1,
    Intro,
    Recruit,
    AllianceName,
    ShortName,
    Language,
    RankName,
    Notice
};
NAMED_ENUM(EnumAllianceFlag, Blood = 0, Snow, Warhammer, Tree, Cure, Death, Fire, Ocean, Sun, Wolf, Angel, Cattle,
           FireWolf, Grail, Knight)

struct AllianceFlagModel {
    EnumAllianceFlag Type = EnumAllianceFlag::Ocean;
    std::string Icon() const;
};

struct AllianceSettingInfo {
    EnumAllianceSetting SettingType;
    EnumAllianceAuthority Authority;
    const char* Icon;
    int32_t TitleKey;
};

class AllianceSettingManager : public KelSystemController<AllianceSystem> {
public:
    using KelSystemController::KelSystemController;

    std::vector<AllianceSettingInfo> GetSettingList() const;  // those that the player may change

    // The declaration, which visitors read. It also calls back if the text is reviewed first.
    void ChangeAllianceAnnouncement(const std::string& intro, Callback<> callback);
    void ChangeAllianceName(const std::string& name, Callback<> callback);
    void ChangeAllianceAbbrName(const std::string& abbr, Callback<> callback);
    void ChangeAllianceLanguage(const std::string& language, Callback<> callback);
    void ChangeAllianceRankName(Callback<> callback, const std::array<std::string, 5>& names);  // rank 1 first
    // These two call back however the request ends.
    void RequestChangeRecruit(bool openRecruitment, Callback<bool> callback);
    void RequestChangeCorpsRequirements(int32_t castleLevel, int32_t power, Callback<bool> callback);
    // Without a toast if that text is empty.
    void ChangeForGold(const char* key, const std::string& value, const std::string& toast, Callback<> callback);

    // ---- ranks that may write important notices, as the server names them; the right SendImportantMsg decides ----
    std::set<EnumAllianceAuthorityLevel> NoticeModifierGroup;
    void OnReceiveNoticeAuthorityChanged(const SFSArray& ranks);
    void ChangeNoticeAuthority(const std::set<EnumAllianceAuthorityLevel>& group);
    void PurgeData() { NoticeModifierGroup.clear(); }

private:
    void OnLoaded() override;
};
