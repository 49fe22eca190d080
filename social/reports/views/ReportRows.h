#pragma once
// The rows of all reports, and their links to the map. Every second row has a background: AddRows takes care of it.

#include "social/reports/ScoutReport.h"
#include "ui/core/UIObject.h"

class ItemPresenter;
class Sprite;

namespace Mail {

std::string PlaceText(int32_t pointId, int32_t serverId = 0);  // [12:34], or G5[12:34] on server 5
std::string LocalTimeText(int64_t time);                       // date and time of day
// Leaves all windows. The place is in his own kingdom if the server's id is 0.
void GoToPlace(int32_t pointId, int32_t serverId, bool opensTile);
std::string CountText(int64_t number, bool isRough = false);              // ~1,234
void ShowProfession(const Ref<AdvancedImage>& icon, int32_t profession);  // hides the icon for 0
Ref<Sprite> HeadNamed(const std::string& picture);  // the common head for one that only live servers have

class ReportRow : public UIItem {
public:
    void SetIndex(int32_t index);

protected:
    void OnBind(Binder& node) override;

    Ref<Node> mShade;
    Ref<StyledText> mName, mValue;
};

// Adds a ReportRow for each thing of the list; `show(row, thing)` fills it.
template <class ROW, class LIST, class SHOW>
void AddRows(UIContainer& owner, Ptr<Node> column, const LIST& list, const SHOW& show) {
    int32_t index = 0;
    for (const auto& thing : list) {
        const auto row = owner.AddSubitemToNode<ROW>(column);
        show(*row, thing);
        row->SetIndex(index);
        ++index;
    }
}

class MailDetectEffectCell : public ReportRow {
public:
    void SetData(const std::string& effectDesc, const std::string& effectValue);
    void SetData(const std::string& effectDesc, int32_t percent) {
        SetData(effectDesc, "+" + std::to_string(percent) + "%");
    }
};

// Something that was won, lost or seen.
class MailDetectRewardPreviewCell : public ReportRow {
public:
    void SetData(const Ref<ItemPresenterInfo>& item, const std::string& count, bool hasFrame);
    void SetData(const MailRewardModel& reward, bool isForcedPlunder);
    void SetNum2Text(const std::string& text);

private:
    void OnBind(Binder& node) override;

    Ref<ItemPresenter> mCard;
    Ref<StyledText> mSecondValue;
};

// A kind of troops, or a player who helps to defend.
class MailDetectArmyCell : public ReportRow {
public:
    void SetData(const MailDetectArmsModel& arms, bool isRough);
    void SetData(const MailUserInfo& player);

private:
    void OnBind(Binder& node) override;

    Ref<Node> mIconPart, mHeadBackground;
    Ref<AdvancedImage> mIcon, mLevelIcon;
    Ref<UIPlayerHead> mPlayerHead;
};

// A level of research, or of the troops' strengthening.
class MailScienceInfoCell : public ReportRow {
public:
    void SetData(const MailScienceModel& science);
    void SetData(const MailSoldierStrengthModel& strength);

private:
    void OnBind(Binder& node) override;
    void Show(std::string_view icon, std::string_view frame, const std::string& name, int32_t level);

    Ref<UIHotImage> mIcon, mIconFrame;
};

}  // namespace Mail
