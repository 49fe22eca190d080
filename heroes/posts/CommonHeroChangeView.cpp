/*
 * Compares the hero who holds a seat with one picked from a list, and reports the decision to
 * whoever opened the window. SetHeroBehaviorProvider has to come first: it stores the provider
 * that the other methods ask, fills the list and sets both sides. A pick replaces the right side,
 * and GetPropertyList pairs the effects of the two sides into rows. Confirming or demounting calls
 * the opener's callback and then closes the window; the seat itself isn't changed here.
 */
#include "heroes/posts/CommonHeroChangeView.h"

#include "engine/core/OrderedMap.h"
#include "ui/ViewParts.h"
#include "ui/items/DoubleLineItemPresenterTableView.h"

namespace {

// A free seat may come as null or as an empty entry. Both become null here, so that the callers
// have one case to test.
Ref<HeroCardInfo> HeroInSeat(Ptr<ItemPresenterInfo> entry) {
    if (!entry || entry->IsEmpty()) return nullptr;
    return Cast<HeroCardInfo>(entry);
}

using EffectsOfAHero = std::vector<const HeroEffectValue*>;
// Holds pointers into the lists given to Compare, so it mustn't outlive that call.
struct EffectsOfAName {
    EffectsOfAHero ofSeated, ofChosen;
};

// Null stands for the hero who has fewer effects of this name than the other.
const HeroEffectValue* EffectAt(const EffectsOfAHero& effects, size_t index) {
    return index < effects.size() ? effects[index] : nullptr;
}

// A row that compares an effect of two heroes. One of them may lack it, but not both.
CommonChangeEffectInfoModel CompareEffect(const HeroEffectValue* left, const HeroEffectValue* right) {
    const HeroEffectValue& first = left ? *left : *right;
    CommonChangeEffectInfoModel row{
        .NameStr = first.Name, .Value1 = left ? left->FormatValue : "", .Value2 = right ? right->FormatValue : ""};
    // Here each side has an icon of its own.
    if (first.IsRTSArmyType()) {
        // With this type the row takes its icons from the two sides, and a hero without the effect
        // gets an empty one. Other effects share the one icon.
        row.InfoType = CommonChangeEffectInfoModel::EnumInfoType::UnitType;
        row.Value1IconStr = left ? left->Icon : "";
        row.Value2IconStr = right ? right->Icon : "";
    } else {
        row.IconStr = first.Icon;
    }
    if (left && right) row.Compare(left->fValue, right->fValue);
    // An effect that only the chosen hero has counts as a gain. In the opposite case the result
    // keeps its default, since there are no two numbers to compare.
    if (!left) row.CompareResult = CommonChangeEffectInfoModel::EnumCompareResult::Greater;
    return row;
}

}  // namespace

// Defined here, where DoubleLineItemPresenterTableView is a complete type; the header merely
// declares it.
CommonHeroChangeView::CommonHeroChangeView() = default;

bool CommonHeroChangeView::CheckHeroes(AbsHeroBehaviorDataProvider& provider, Ptr<HeroCardInfo> seated,
                                       const std::string& noHeroTips) {
    // A taken seat is reason enough to open the window even without candidates, because the hero
    // in it can still be looked at or removed. On false the player has already been asked, and the
    // caller should stop.
    if (HeroInSeat(seated) || !provider.GetUsableHeroList().empty()) return true;
    UIManager::CreateConfirmAlert(noHeroTips.empty() ? provider.GetNoHeroTips() : noHeroTips,
                                  {&provider, &AbsHeroBehaviorDataProvider::GoToGetHeroes},
                                  Lang::GetString(Lang::GoThere));
    return false;
}

// The callbacks are still unset when this returns; the caller puts them on the returned object.
Ref<CommonHeroChangeView> CommonHeroChangeView::Open(UIActionBarBaseView& view, AbsHeroBehaviorDataProvider& provider,
                                                     Ptr<ItemPresenterInfo> target) {
    const Ref<CommonHeroChangeView> body = UIManager::CreateAccompanyAlert<CommonHeroChangeView>(&view)->Content;
    body->SetHeroBehaviorProvider(target, provider);
    return body;
}

void CommonHeroChangeView::OnInitializeComponent() {
    mCandidates = AddSubitemToNode<DoubleLineItemPresenterTableView>(mCandidatesPlace);
    mCandidates->SetOperationMode(DoubleLineItemPresenterTableView::OperationMode::IrreversibleSelect);
    mCandidates->onItemClicked = {this, [this](Ref<ItemPresenterInfo> hero) { SetRightContext(hero); }};
}

void CommonHeroChangeView::SetHeroBehaviorProvider(Ptr<ItemPresenterInfo> target,
                                                   AbsHeroBehaviorDataProvider& provider) {
    HeroBehaviorDataProvider = &provider;
    const HeroCards heroes = provider.GetUsableHeroList();
    // Must be set before the calls to HasNobody below, which read it.
    HeroCount = static_cast<int32_t>(heroes.size());
    ItemPresenterInfoList candidates(heroes.begin(), heroes.end());
    // Three heroes are followed by seven empty places, while fourteen stay fourteen. The list
    // stays empty only if the provider has no heroes whatsoever, as the label for that case then
    // takes over.
    if (!HasNobody()) candidates.resize(std::max(HeroCount, 10));  // ten places at least
    mCandidates->SetDatalist(candidates, provider.GetRecommendHeroList());
    // Passed through HeroInSeat because GetPropertyList tests the side for null, and an empty
    // entry would look like a hero there.
    SetLeftContext(HeroInSeat(target));
    SetRightContext(nullptr);
}

void CommonHeroChangeView::UpdateTargetViewByContext(ItemPresenter& content, const Ref<ItemPresenterInfo>& context) {
    content.SetSize({124, 124});
    content.SetContext(context, EnumPresenterStyle::NormalStyle);
    content.SetClickActive(false);
}

// Values of one name are paired in their order. Those of battle come first.
std::vector<CommonChangeEffectInfoModel> CommonHeroChangeView::Compare(const SkillValues& ofSeated,
                                                                       const SkillValues& ofChosen) {
    OrderedMap<std::string, EffectsOfAName> byName;
    for (const HeroEffectValue& value : ofSeated) byName[value.Name].ofSeated.push_back(&value);
    for (const HeroEffectValue& value : ofChosen) byName[value.Name].ofChosen.push_back(&value);
    std::vector<CommonChangeEffectInfoModel> battle, others;
    // If the seated hero has values 5 and 3 of one name and the chosen one has 4, the rows are 5
    // against 4, and 3 against nothing.
    for (const auto& [name, effects] : byName)
        for (size_t i = 0; i < std::max(effects.ofSeated.size(), effects.ofChosen.size()); ++i) {
            const HeroEffectValue* seated = EffectAt(effects.ofSeated, i);
            const HeroEffectValue* chosen = EffectAt(effects.ofChosen, i);
            // The index is below the longer of the two lists, so at least one of the pointers is
            // set.
            const bool isOfBattle = (seated ? seated : chosen)->IsRTSAttr();
            (isOfBattle ? battle : others).push_back(CompareEffect(seated, chosen));
        }
    // A separator, which CommonChangeView leaves out at present.
    if (!battle.empty() && !others.empty()) battle.push_back({CommonChangeEffectInfoModel::EnumInfoType::None});
    battle.insert(battle.end(), others.begin(), others.end());
    return battle;
}

std::vector<CommonChangeEffectInfoModel> CommonHeroChangeView::GetPropertyList() {
    AbsHeroBehaviorDataProvider& provider = *HeroBehaviorDataProvider;
    const auto rows = Compare(provider.GetActivedEffectList(HeroInSeat(mLeftSlotContext)),
                              provider.GetActivedEffectList(HeroInSeat(mRightSlotContext)));
    ActiveCandidateNoneLabel(HasNobody(), HasNobody() ? provider.GetNoHeroTips() : "");
    // The label for an empty list already says what is missing, so no second hint is given.
    if (HasNobody()) return rows;
    // The order of the tests counts: with both sides free there are no effects either, and the
    // player should be told to choose a hero, not that a skill is missing.
    if (!mLeftSlotContext && !mRightSlotContext)
        ShowPropertyTips(Lang::GetString("pls_choose_hero"), EnumTextStyleColorOverride::Green, nullptr);
    else if (rows.empty() && Cast<HeroBehaviorOfficerDataProvider>(HeroBehaviorDataProvider))
        ShowPropertyTips(Lang::GetString("office_counts"), EnumTextStyleColorOverride::None, nullptr);
    else if (rows.empty())
        ShowPropertyTips(Lang::GetString("no_skill_effect"), EnumTextStyleColorOverride::Warning, nullptr);
    return rows;
}

void CommonHeroChangeView::OnConfirmClicked() {
    const Ref<HeroCardInfo> chosen = HeroInSeat(mRightSlotContext);
    // Heroes with the same skill bring up a question first; agreeing leads to DoConfirm. Without a
    // choice there is nothing to compare, and the opener is told null for the chosen hero.
    if (chosen && HeroBehaviorDataProvider->HasSameSkillHero(HeroInSeat(mLeftSlotContext), *chosen))
        UIManager::CreateConfirmAlert(Lang::GetString("hero_same_tip"), {this, &CommonHeroChangeView::DoConfirm});
    else
        DoConfirm();
}

void CommonHeroChangeView::DoConfirm() {
    // The opener hears of the choice while the window and its two sides still exist.
    OnConfirmEvent(HeroInSeat(mLeftSlotContext), HeroInSeat(mRightSlotContext));
    CloseAlert();
}

void CommonHeroChangeView::OnDemountClicked() {
    OnDemountEvent(HeroInSeat(mLeftSlotContext));
    CloseAlert();
}
