/*
 * Turns an event's scoring rules into rows of text and points. The rules come either as a coded
 * string, which ReadRules looks up in the tables, or as ready lists of texts and scores; both end
 * as Rule values shown by the same row item. A second, smaller box shows just a description.
 */
#include "activities/common/ActivityEventView.h"

#include "activities/framework/ActivityTypes.h"
#include "config/combat/ArmsTables.h"
#include "config/general/EventTables.h"
#include "effects/BuffComputationSystem.h"
#include "engine/text/Parse.h"
#include "ui/ViewParts.h"

namespace {

class ActivityEventItem : public UIItem {
public:
    void Binding(const ActivityEventView::Rule& rule, int index) {
        // Shades every second row, beginning with the second: indices 1, 3, 5.
        mShade->SetActive(index % 2 == 1);
        mRule->SetText(rule.Info);
        mScore->SetText(rule.Score);
    }

private:
    void OnBind(Binder& node) override { node("mShade", mShade)("mLblInfo", mRule)("mLblScore", mScore); }

    Ref<Node> mShade;
    Ref<StyledText> mRule, mScore;
};

// Effects can raise the points of the super lord event. No included table has such an effect, so our game server counts
// none.
std::string PointsOfRule(const ScoreConfigLine& rule, EnumActivityEventType type) {
    const char* unit = rule.Percent == 1 ? "%" : "";
    const std::string points = Format("{0}{1}", rule.Points, unit);
    if (type != EnumActivityEventType::kEventTypeSuperLord) return points;
    // The system returns the raised total, so the base is taken off again: 100 points raised to
    // 120 give a gain of 20, shown as "100+20" with the gain in green. A gain below 1 isn't shown.
    const int32_t gain =
        Systems().BuffComputation()->GetAttributeValue(AttributeType::SCORE_ACTIVITY_SCORE_IMPROVE, rule.Points) -
        rule.Points;
    return gain < 1 ? points : Format("{0}<color=#4AFF52FF>+{1}{2}</color>", points, gain, unit);
}

// Such a rule's points differ between defences.
void AddRuleOfDefence(std::vector<ActivityEventView::Rule>& rules, const ScoreConfigLine& rule,
                      std::string_view defenceId, std::string_view points) {
    // A defence that the table lacks adds no row. Otherwise its name is filled into the rule's
    // text.
    if (const auto defence = Military_Defend_InfoConfig::GetDataById(NumberOrZero(defenceId)))
        rules.push_back({Lang::GetString(rule.Name, Lang::GetString(defence->Name)), std::string(points)});
}

}  // namespace

// Rules that are missing in this client's tables are left out.
auto ActivityEventView::ReadRules(std::string_view eventString, EnumActivityEventType type) -> std::vector<Rule> {
    std::vector<Rule> rules;
    for (std::string_view text : Split(eventString, '|')) {
        const std::vector<std::string_view> pieces = Split(text, ';');
        const auto rule = pieces.empty() ? nullptr : ScoreConfig::GetDataById(NumberOrZero(pieces[0]));
        if (!rule) continue;
        // One piece takes its points from the table. Three pieces bring their own:
        // "47282;107000;15" shows rule 47282 for defence 107000 with 15 points. Other numbers of
        // pieces add nothing.
        if (pieces.size() == 1) rules.push_back({Lang::GetString(rule->Name), PointsOfRule(*rule, type)});
        if (pieces.size() == 3) AddRuleOfDefence(rules, *rule, pieces[1], pieces[2]);
    }
    return rules;
}

void ActivityEventView::OnBind(Binder& node) {
    // The callback is looked up at the press, so it may be set or replaced after binding.
    node("Heading/mBtnDetail", [this] { mDetailButtonCallback(); });
    node("mRules", mRules);
}

void ActivityEventView::InitActivityEventView(const std::string& eventString, EnumActivityEventType activityEventType) {
    ShowItems<ActivityEventItem>(mRules, ReadRules(eventString, activityEventType));
}

// Pairs the lists by position and stops at the shorter one: three texts with two scores give two
// rows.
void ActivityEventView::SetData(const std::vector<std::string>& descs, const std::vector<std::string>& scores) {
    std::vector<Rule> rules;
    for (size_t i = 0; i < std::min(descs.size(), scores.size()); ++i)
        rules.push_back({Lang::TextOrKey(descs[i]), scores[i]});
    ShowItems<ActivityEventItem>(mRules, rules);
}

void ActivityReadyView::OnBind(Binder& node) { node("mLblDesc", mDescription); }
void ActivityReadyView::InitActivityReadyView(const std::string& desc) { mDescription->SetText(desc); }
