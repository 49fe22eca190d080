#pragma once
// Reports that the window of a mail shows instead of a text.

#include "social/reports/ScoutReport.h"
#include "ui/core/UIObject.h"

class AllianceScienceModel;

namespace Mail {

inline constexpr const char* DarkGroundPoster = "Mail_darksoil";  // behind reports on the throne and its turrets

// Who it is about, and where; a tap on the place leads there.
class ReportPersonItem : public UIItem {
public:
    // opensTile: a tap on the place also taps what is there.
    void Show(const std::string& name, const std::string& detail, int32_t pointId, int32_t serverId,
              bool opensTile = true);
    void ShowHead(const std::string& uid, int32_t picVer, Callback<> onClicked = nullptr);
    void ShowPicture(const std::string& sprite);  // in place of the common head

private:
    void OnBind(Binder& node) override;

    int32_t mPointId = 0, mServerId = 0;
    bool mOpensTile = true;
    Callback<> mOnHeadClicked;
    Ref<AdvancedImage> mDefaultHead;
    Ref<UIPlayerHead> mPlayerHead;
    Ref<StyledText> mPlayerName, mDetail, mPlace;
};

// What a scout saw (MailDetectPlayerItem.cpp).
class MailDetectPlayerItem : public UIItem {
public:
    void SetData(const Ref<MailDetectReportInfoModel>& report);

private:
    void OnBind(Binder& node) override;
    void AddTitle(const std::string& caption, const std::string& value = "");
    void ShowPlayerInfo();
    std::string TargetName() const;
    void AddResourceInfo();
    void AddArmyInfo();
    void AddArms(const MailDetectArms& arms, bool isRough);
    void AddAllianceHelpInfo();
    void AddFortsInfo();
    template <class LEVEL>
    void AddLevels(const char* title, const std::vector<LEVEL>& levels);
    void AddSoldierStrengthInfo();
    void AddHeroEffect();
    void AddAirforceEffect();
    void AddPlaneEquipment();
    void AddPlaneTactics();
    void AddEffects(const char* title, const MailDetectEffects& effects);

    Ref<MailDetectReportInfoModel> mReport;
    Ref<UIHotImage> mPoster;
    Ref<ReportPersonItem> mPerson;
    Ref<Node> mBlocks;
};

// Who scouted the player.
class MailDetectedByPlayerItem : public UIItem {
public:
    void SetData(const Ref<MailDetectedReportInfoModel>& report);

private:
    void OnBind(Binder& node) override;

    Ref<ReportPersonItem> mPerson;
    Ref<StyledText> mDescription;
};

// A place that the player's troops have taken: who had held it, and which troops hold it now.
class MailOccupationReportItem : public UIItem {
public:
    void SetData(const Ref<MailOccupyReportInfoModel>& report);

private:
    void OnBind(Binder& node) override;

    Ref<UIHotImage> mPoster;
    Ref<StyledText> mOccupation;
    Ref<ReportPersonItem> mPerson;
    Ref<Node> mFailNote, mArmyTitle, mArmyRows;
};

// Resources that an ally has sent.
class MailResourceHelpItem : public UIItem {
public:
    void SetData(const Ref<MailInfoModel>& mail);

private:
    void OnBind(Binder& node) override;

    Ref<ReportPersonItem> mPerson;
    Ref<Node> mResourceRows;
};

// A weapon of an alliance that was at work at the scouted place.
class MailDetectSuperWeaponItem : public UIItem {
public:
    void SetSuperWeapon(const AllianceScienceModel& weapon);

private:
    void OnBind(Binder& node) override;

    Ref<UIHotImage> mIcon;
    Ref<StyledText> mName, mDescription;
};

}  // namespace Mail
