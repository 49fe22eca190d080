// The rules by which thrones are fought for.

#include "effects/GameEffectGeneralProvider.h"
#include "engine/text/Parse.h"
#include "ui/ViewParts.h"
#include "ui/controls/PrefabContent.h"
#include "worldmap/kingdom/throne/ThroneTabs.h"

namespace {

struct RuleParagraph {
    std::string Head, Body;
};

RuleParagraph Paragraph(const char* headKey, const char* bodyKey) {
    return {Lang::GetString(headKey), Lang::GetString(bodyKey)};
}

std::string RuleText(const std::vector<RuleParagraph>& paragraphs) {
    std::string text;
    int32_t number = 0;
    for (const auto& [head, body] : paragraphs)
        text += Format("{0}<color=#ffcf6b>{1}. {2}</color>{3}", text.empty() ? "" : "\n\n", ++number,
                       Lang::Labelled(head), body);
    return text;
}

// Its texts are numbered: a head, its body, the next head...
std::vector<RuleParagraph> RulesOfArena() {
    constexpr int32_t firstHead = 44, lastHead = 54;
    std::vector<RuleParagraph> rules;
    for (int32_t head = firstHead; head <= lastHead; head += 2)
        rules.push_back(
            {Lang::GetString(Format("guildbattle_{0}", head)), Lang::GetString(Format("guildbattle_{0}", head + 1))});
    return rules;
}

std::vector<RuleParagraph> RulesOfSmallThrones() {
    return {Paragraph("110085", "161850"),                   // "War", "Troops can march on it. Whoever stands there..."
            Paragraph("territory_protect_label", "161851"),  // "Protection", "Between the wars a shield protects it."
            Paragraph("161852", "161853"),                   // "Holders", "An alliance can hold one stronghold..."
            Paragraph("161854", "161855"),                   // "Benefits", "Only its holder has them."
            Paragraph("161857", "161858"),                   // "Moving", "At times your city can move near a..."
            Paragraph("161856", "162387")};                  // "Peace", "Beside the thrones no shield protects a city."
}

RuleParagraph RightsOfKing() {
    std::vector<RuleParagraph> rights = {
        Paragraph("161861", "161875"),   // "Offices", "He appoints players to offices, which strengthen or..."
        Paragraph("161862", "161876"),   // "Presents", "He gives presents to players of his choice."
        Paragraph("161863", "161877"),   // "Notice", "He tells the kingdom what it should know."
        Paragraph("161864", "161878")};  // "Name", "He names the kingdom once."
    if (Kingdom::HasNewRules()) {
        const ThroneOptRuleModel& numbers = Kingdom::TheKingdom().RuleModel;
        // "Treasury", "{0}% of what is gathered around the throne..."
        rights.push_back(
            {Lang::GetString("new_king_1"), Lang::GetString("new_king_2", numbers.p1, numbers.p2, numbers.p3)});
        // "Decrees", "Each costs points, and {0} can run at a time."
        rights.push_back({Lang::GetString("new_king_3"), Lang::GetString("new_king_4", numbers.p4)});
    }
    std::string text = Lang::GetString("161855");  // "Only its holder has them."
    for (const auto& [head, body] : rights) text += "\n" + Lang::Labelled(head, body);
    return {Lang::GetString("161860"), text};  // "Rights of the king"
}

// By the new rules, the war has two stages, whose numbers are known with the kingdom.
RuleParagraph WarForBigThrone() {
    if (!Kingdom::HasNewRules()) return Paragraph("110085", "161850");  // "War", "Troops can march on it. Whoever..."
    const ThroneOptRuleModel& numbers = Kingdom::TheKingdom().RuleModel;
    // "It has two stages. First stage: {0} h, won by whoever holds the throne for..."
    const std::string stages = Lang::GetString("161850_new", numbers.ct1, numbers.ot1, numbers.ct2, numbers.ot2);
    return {Lang::GetString("110085"), stages};  // "War"
}

std::vector<RuleParagraph> RulesOfBigThrone() {
    if (Kingdom::HasNewRules() && !Kingdom::TheKingdom().ThroneInfo) return {};
    return {WarForBigThrone(),
            Paragraph("territory_protect_label", "161851"),  // "Protection", "Between the wars a shield protects it."
            Paragraph("popup_title_king", "161859"),         // "King", "The holder becomes king. For some time the..."
            RightsOfKing(),
            Paragraph("110081", "161865"),   // "Turret", "Four turrets stand around the throne. They are..."
            Paragraph("161856", "162387")};  // "Peace", "Beside the thrones no shield protects a city."
}

std::vector<RuleParagraph> RulesOf(ThroneRuleType type) {
    switch (type) {
        case ThroneRuleType::AllianceArena: return RulesOfArena();
        case ThroneRuleType::Small: return RulesOfSmallThrones();
        default: return RulesOfBigThrone();
    }
}

class SmallThroneRuleDescriptionItem : public UIItem {
public:
    void Binding(const Ptr<const Small_ThroneConfigLine>& row) {
        const std::vector<int32_t> effect = ParseNumbers(row->Effect, ';');
        const bool hasEffect = effect.size() >= 2;
        mNameText->SetText(Lang::GetString(row->Name));
        mValueNameText->SetText(hasEffect ? GameEffects().GetGameEffectName(static_cast<GameEffect>(effect[0])) : "");
        mValueText->SetText(hasEffect ? Format("{0}%", effect[1]) : "");
    }

private:
    void OnBind(Binder& node) override {
        node("Texts/NameText", mNameText)("Texts/ValueNameText", mValueNameText)("ValueText", mValueText);
    }

    Ref<StyledText> mNameText, mValueNameText, mValueText;
};

class ThroneRulesAlert : public UIAlertBody {
public:
    ThroneRulesAlert() { SetAsset("bigmapview/prefab/smallthroneruledescriptionview.assetbundle"); }

    void ShowRules(ThroneRuleType type) {
        std::vector<Ptr<const Small_ThroneConfigLine>> thrones;
        if (type == ThroneRuleType::Small)
            for (const Small_ThroneConfigLine& throne : Small_ThroneConfig::DataList()) thrones.push_back(&throne);
        // "Two alliances fight for the arena.", "It is fought for, held and defended."
        mRuleText->SetText(Lang::GetString(type == ThroneRuleType::AllianceArena ? "guildbattle_42" : "161849"));
        mInfoText->SetText(RuleText(RulesOf(type)));
        mEffects->SetActive(!thrones.empty());
        ShowItems<SmallThroneRuleDescriptionItem>(mEffectRows, thrones);
    }

private:
    void OnBind(Binder& node) override {
        const std::string content = "Rules/Viewport/Content/";
        node(content + "RuleText", mRuleText);
        node(content + "InfoText", mInfoText);
        node(content + "Effects", mEffects);
        node(content + "Effects/Rows", mEffectRows);
    }

    Ref<StyledText> mRuleText, mInfoText;
    Ref<Node> mEffects, mEffectRows;
};

}  // namespace

void SmallThroneRuleDescriptionView::Open(ThroneRuleType type) { OpenAlert<ThroneRulesAlert>()->ShowRules(type); }
