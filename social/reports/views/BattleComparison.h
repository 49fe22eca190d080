#pragma once
// What the two sides of a battle had, beside each other: the reader's on the left.

#include "social/reports/BattleReport.h"
#include "social/reports/views/ReportRows.h"

namespace Mail {

enum class EnumAhead { None, Left, Right };

struct ComparedRow {
    std::string Name, Left, Right;
    EnumAhead Ahead{};
    std::string Detail;                   // what its name means
    std::string LeftDetail, RightDetail;  // the parts of a number
};
using ComparedRows = std::vector<ComparedRow>;

// The bonuses of one group that LorddetailsConfig allows in reports. Either side may have none.
ComparedRows CompareEffects(EnumMailEffectType type, const EffectValues* left, const EffectValues* right,
                            const MailBattleReportInfoModel& report);
ComparedRows CompareSkills(const SkillEffects* left, const SkillEffects* right);

// Special skills of troops, by their ids.
std::vector<int32_t> GetSpecialTrainSkillList(const MailArmies* armies);
ComparedRows CompareTraining(const std::vector<int32_t>& left, const std::vector<int32_t>& right);
std::string TrainingName(int32_t skillId);
std::string TrainingDescription(int32_t skillId);

// Numbers of troops (BattleTroops.cpp): of both sides, and of two players, either of whom may be missing.
ComparedRows CompareTroops(const MailBattleReportInfoModel& report);
ComparedRows CompareTroops(const MailPlayerInfo* left, const MailPlayerInfo* right);

class MailBattleReportEffectCell : public ReportRow {
public:
    void SetData(const ComparedRow& row);

private:
    void OnBind(Binder& node) override;
    void Explain(const std::string& text);

    ComparedRow mRow;
    Ref<StyledText> mLeftValue;
    Ref<Node> mLeftArrow, mRightArrow, mDetailButton, mLeftDetailButton, mRightDetailButton;
};

void ShowComparison(UIContainer& owner, Ptr<Node> column, const ComparedRows& rows);

// A panel with things of both sides, cards or icons, and rows below them.
class MailBattleReportEffectItem : public UIItem {
public:
    void SetTitle(const std::string& title);
    // The container for one side's things. It shows the text `none` while it is empty.
    Ptr<Node> Things(bool isLeft, const std::string& none = "");
    void ShowRows(const ComparedRows& rows) { ShowComparison(*this, mEffects, rows); }

private:
    void OnBind(Binder& node) override;

    Ref<StyledText> mTitle, mLeftEmptyHint, mRightEmptyHint;
    Ref<Node> mThings, mLeftThings, mRightThings, mEffects;
};

}  // namespace Mail
