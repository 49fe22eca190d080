/*
 * Lists the hourly output of each resource in outputKinds and, on a touch, splits one resource's
 * output into its sources and buildings. The output controller gives the base and the total,
 * OutputBonuses collects percentages from the effect providers, and SourcesOf turns these into
 * amounts per hour. A board row opens the detail view only if its resource is unlocked, and then
 * passes the type to ShowView, which reads all figures and fills the rows. Nothing here subscribes
 * to later changes.
 */
#include "city/resources/ResourceBoardView.h"

#include <cmath>

#include "app/specs/ResourceSpec.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/BuildingUtils.h"
#include "city/buildings/control/OutputController.h"
#include "city/research/ScienceSystem.h"
#include "city/troops/TroopsSystem.h"
#include "effects/BuffComputationSystem.h"
#include "effects/BuffParams.h"
#include "player/config/DataConfigModel.h"
#include "ui/ViewParts.h"

namespace {

// The keys under which the different systems know one resource. Crystals have no office effect;
// their empty value is never used, since OutputBonuses skips the officers for them.
struct OutputKind {
    EnumWorldResourceType type;
    EnumBuildingType building;
    OfficeEffect office;
    GameEffect effect;
    SkillAddType skill;
};
// clang-format off
const std::vector<OutputKind> outputKinds = {
    {EnumWorldResourceType::Wood, EnumBuildingType::WOOD, OfficeEffect::WOOD_OUTPUT, GameEffect::WOOD_OUTPUT, SkillAddType::Type_Wood},
    {EnumWorldResourceType::Food, EnumBuildingType::FOOD, OfficeEffect::FOOD_OUTPUT, GameEffect::FOOD_OUTPUT, SkillAddType::Type_Food},
    {EnumWorldResourceType::Iron, EnumBuildingType::IRON, OfficeEffect::IRON_OUTPUT, GameEffect::IRON_OUTPUT, SkillAddType::Type_Iron},
    {EnumWorldResourceType::Stone, EnumBuildingType::STONE, OfficeEffect::STONE_OUTPUT, GameEffect::STONE_OUTPUT, SkillAddType::Type_Stone},
    {EnumWorldResourceType::ArmyCrystal, EnumBuildingType::SPRAY_PAINT_CAN, {}, GameEffect::ArmyCrystal_OUTPUT, SkillAddType::Type_Spraycan},
};
// clang-format on

std::string PerHour(const FormatArgument& amount) { return NumberText(amount, "N0") + "/h"; }

int64_t OutputOf(EnumWorldResourceType type, bool withoutBonuses) {
    return Systems().Building()->OutputController().GetOutPutAll(type, withoutBonuses);
}

std::string OutputName(EnumWorldResourceType type) {
    return Lang::GetString(102134, ResourceSpec::GetResourceNameByType(type));  // "{0} output"
}

std::string BoardTitle() {
    Ptr<BuildingModel> main = City().getMaxLvBuildByType(EnumBuildingType::MAIN);
    // Without a main building the title is empty.
    return main ? main->DisplayName() + " " + BuildingUtils::GetBuildLevelDisplayText(main->Level) : "";
}

// The board compares with >=, so a base of exactly this level already has the output.
int32_t LevelForOutput(EnumWorldResourceType type) {
    constexpr int32_t levelOfCrystalWorks = 17;  // on all servers
    return type == EnumWorldResourceType::ArmyCrystal ? levelOfCrystalWorks : BuildingUtils::UnlockLevelOf(type);
}

// Percentages of the base output, except `items`, which is an amount.
struct OutputBonuses {
    // The zeros matter: for crystals the constructor never sets officer, planes, vip or science,
    // and SourcesOf still reads them.
    float officer = 0, planes = 0, vip = 0, heroes = 0, science = 0, general = 0;
    float items = 0;

    // Asks for the items last, because their provider is given the sum of the other bonuses.
    explicit OutputBonuses(const OutputKind& kind) {
        BuffComputationSystem& effects = *Systems().BuffComputation();
        auto effectOf = [](const auto& provider, auto... arguments) {
            // A missing provider counts as a bonus of 0, so no caller has to check for it.
            return provider ? provider->GetEffectValue(arguments...).FloatValue() : 0.f;
        };
        auto sum = [&](GameEffect effect) { return effects.SumAllGameEffect(effect).FloatValue(); };
        // Heroes and officers answer fractions, all others percentages.
        heroes = 100 * effectOf(effects.HeroProvider, EnumHeroGuradArea::AREA_ECONOMICS, kind.skill, nullptr);
        general = sum(kind.effect);
        // Crystals get only heroes and their own game effect. The bonuses for all resources and
        // from the alliance's science are not added for them.
        if (kind.type != EnumWorldResourceType::ArmyCrystal) {
            officer = 100 * effectOf(effects.OfficerProvider, kind.office, nullptr);
            planes = effectOf(effects.GetSystemEffectProvider(SystemEffectType::AirplaneEffect), kind.effect, nullptr);
            vip = effectOf(effects.GetSystemEffectProvider(SystemEffectType::VIPEffect), kind.effect, nullptr);
            general += sum(GameEffect::ALL_RES_OUTPUT) + sum(GameEffect::ALLIANCE_SCIENCE_RES_OUTPUT);
            // Adds the research buff for this resource to the one for all resources. Without a
            // research system it stays 0.
            if (Ptr<ScienceSystem> research = Systems().Science())
                science = research->BuffController().GetBuffValue(kind.effect) +
                          research->BuffController().GetBuffValue(GameEffect::ALL_RES_OUTPUT);
        }
        // `general` includes planes, VIP and research.
        const float all = officer + general + heroes + science;
        BuildIncrease_BuffParam boost;
        boost.BuildingType = kind.building;
        // The provider gets a fraction, so a sum of 25 percent goes in as 0.25.
        boost.EffectAll = all / 100;
        items = effectOf(effects.FunBuildProvider, FunBuildEffect::RES_OUTPUT_ADD_RATE_WITH_ITEM, &boost);
    }
};

struct BonusSource {
    std::string name;
    float amount;
};

// What each source adds to the output per hour. The last one has the rest, except for crystals.
std::vector<BonusSource> SourcesOf(const OutputKind& kind, int64_t base, int64_t total) {
    const bool isCrystal = kind.type == EnumWorldResourceType::ArmyCrystal;
    const OutputBonuses bonus(kind);
    // Percentages become amounts of the base: 10 percent of a base of 2,000 is 200 per hour. Items
    // are already an amount and go in unchanged.
    std::vector<BonusSource> sources = {
        {Lang::GetString("city_office_effect_text2"), bonus.officer * base / 100},  // "Officers"
        {Lang::GetString("airforce_resource_addition"), bonus.planes * base / 100},
        {Lang::GetString(102189), bonus.vip * base / 100},                             // "VIP"
        {Lang::GetString(102109), bonus.heroes * base / 100},                          // "Heroes"
        {Lang::GetString(102300), bonus.items},                                        // "Items"
        isCrystal ? BonusSource{Lang::GetString(162523), bonus.general * base / 100}   // "Boosts"
                  : BonusSource{Lang::GetString(102175), bonus.science * base / 100},  // "Research"
    };
    float rest = total - base;
    for (BonusSource& source : sources) {
        // Takes off the exact amount before the row is rounded down, so the lost fractions don't
        // turn up in the last row. With 12.25 percent of a base of 1,000, the rest falls by 122.5
        // while the row shows 122.
        rest -= source.amount;
        source.amount = std::floor(source.amount);
    }
    // If the sources add up to more than the whole bonus, the rest is negative and is shown as 0.
    if (!isCrystal) sources.push_back({Lang::GetString("res_effect_other"), std::max(0.f, rest)});
    return sources;
}

class ResourceBoardCell : public UIItem {
public:
    // Sets the locked look as fully as the unlocked one, so a row that is bound again shows
    // nothing of its former resource.
    void Binding(const OutputKind& kind) {
        mResourceType = kind.type;
        const int32_t level = LevelForOutput(mResourceType);
        // Kept for OnTouchCell, which ignores touches on a locked row.
        mIsUnlocked = BaseLevel() >= level;
        mIcon->SetSprite(SpriteCollectionManager::GetSprite(ResourceSpec::GetResourceIconByType(mResourceType)));
        mName->SetText(mIsUnlocked ? OutputName(mResourceType) : ResourceSpec::GetResourceNameByType(mResourceType));
        mOutput->SetText(mIsUnlocked ? PerHour(OutputOf(mResourceType, /*withoutBonuses=*/false)) : "");
        mLockText->SetActive(!mIsUnlocked);
        mLockText->SetText(Lang::GetString(Lang::NeedsCommandCenter, level));
        mArrow->SetActive(mIsUnlocked);
        mUpKeepLine->SetActive(mResourceType == EnumWorldResourceType::Food);
        // Asks for the upkeep of the troops only on the food row, the only one that shows it.
        if (mUpKeepLine->IsActive()) mUpKeep->SetText("-" + PerHour(OwnTroops().GetTotalUpKeep()));
    }

private:
    void OnBind(Binder& node) override {
        node("", &ResourceBoardCell::OnTouchCell);
        node("m_sprNode", mIcon);
        node("Content/m_info1Node/m_name1", mName);
        node("Content/m_info1Node/m_info1Label", mOutput);
        node("Content/m_info2Node", mUpKeepLine);
        node("Content/m_info2Node/m_info4Label", mUpKeep);
        node("Content/m_lockInfoLabel", mLockText);
        node("Arrow", mArrow);
    }

    void OnTouchCell() {
        // A new detail view has no resource of its own, so ShowView must follow to fill it.
        if (mIsUnlocked) UIManager::CreateActionBarView<ResourceBoardMoreInfoView>()->ShowView(mResourceType);
    }

    Ref<AdvancedImage> mIcon;
    Ref<StyledText> mName, mOutput, mUpKeep, mLockText;
    Ref<Node> mUpKeepLine, mArrow;
    EnumWorldResourceType mResourceType{};
    bool mIsUnlocked = true;
};

class ResourceBoardMoreInfoCell : public UIItem {
public:
    void ShowView(const std::string& source, float value, float total) {
        mSource->SetText(source);
        mValue->SetText(PerHour(value));
        // The total includes the base, so the bars show shares of the whole output and not of the
        // bonus: 150 of 1,200 gives 0.125. A total below 1 gives an empty bar and avoids dividing
        // by zero.
        mBar->SetValue(total < 1 ? 0 : std::clamp(value / total, 0.f, 1.f));
    }

private:
    void OnBind(Binder& node) override {
        node("m_msg1Label", mSource);
        node("m_bar", mBar);
        node("m_msg2Label", mValue);
    }

    Ref<StyledText> mSource, mValue;
    Ref<Slider> mBar;
};

// A building's level and output; during an upgrade also the next ones.
class ResourceBoardBuildInfoCell : public UIItem {
public:
    void ShowView(const ResBuilding& building) {
        auto levelText = [](int32_t level) { return Lang::GetString(Lang::Level, level); };
        // The first entry of BuildParamsInfo is read below, so an upgrade without any entry is
        // shown like a building at rest.
        const bool isUpgrading =
            building.OperationType == EnumServerOpType::UPGRADE && !building.BuildParamsInfo.empty();
        const int64_t base = building.GetOrignalOutputPerHour();
        // What the building yields above its own base, with the double output effect counted in.
        const int64_t extra = building.GetOutputPerHour(/*shouldContainDoubleOutputEffect=*/true) - base;
        mBuildingIcon->SetHotImageId(building.Config->Icon());
        // A building on its way from level 4 to 5 shows both level texts with an arrow between
        // them.
        mLevel->SetText(levelText(building.Level) + (isUpgrading ? "->" + levelText(building.Level + 1) : ""));
        mValue->SetText(NumberText(base, "N0"));
        // Clears the text first, because neither case below applies to an idle building with less
        // than 1 extra, and a reused row would keep its old text.
        mMore->SetText("");
        // An upgrade takes precedence: the next level's value then stands where the extra output
        // would.
        if (isUpgrading)
            mMore->SetText("->" + building.BuildParamsInfo[0].NextLevelData);
        else if (extra >= 1)
            mMore->SetText(Format("+{0:N0}", extra));
    }

private:
    void OnBind(Binder& node) override {
        node("m_iconNode", mBuildingIcon);
        node("m_efflvLabel", mLevel);
        node("m_effValueLabel", mValue);
        node("m_effValue2Label", mMore);
    }

    Ref<UIHotImage> mBuildingIcon;
    Ref<StyledText> mLevel, mValue, mMore;
};

}  // namespace

void ResourceBoardView::Open() { UIManager::CreateActionBarView<ResourceBoardView>(); }

void ResourceBoardView::OnCreateProvider() { SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, BoardTitle()); }
void ResourceBoardView::OnBind(Binder& node) { node("mInfoList", mRows); }
// The rows are made from outputKinds, so their order on the board is the order of that table.
void ResourceBoardView::OnInitializeComponent() { ShowRows<ResourceBoardCell>(mRows, outputKinds); }

// ---- one resource ----

void ResourceBoardMoreInfoView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, BoardTitle());
}

void ResourceBoardMoreInfoView::OnBind(Binder& node) {
    node("mInfo/Head/m_sprNode", mIcon);
    node("mInfo/Head/m_nameLabel", mTitle);
    node("mInfo/Head/m_valueLabel", mTotal);
    node("mInfo/Base/m_lblBaseValue", mBase);
    node("mInfo/Bonus/m_lblTotalValue", mBonus);
    node("mInfoList", mRows);
}

// Fills the head first and then one list, with the sources on top and the buildings below.
void ResourceBoardMoreInfoView::ShowView(EnumWorldResourceType type) {
    const int64_t base = OutputOf(type, /*withoutBonuses=*/true), total = OutputOf(type, /*withoutBonuses=*/false);
    mIcon->SetSprite(SpriteCollectionManager::GetSprite(ResourceSpec::GetResourceIconByType(type)));
    mTitle->SetText(OutputName(type));
    mTotal->SetText(PerHour(total));
    mBase->SetText(PerHour(base));
    // The bonus is the difference of the two outputs and not the sum of the source rows, which are
    // rounded down.
    mBonus->SetText(PerHour(total - base));
    const auto kind = std::ranges::find(outputKinds, type, &OutputKind::type);
    // The head is already filled here, so a type without an entry in outputKinds still shows its
    // totals, only without rows.
    if (kind == outputKinds.end()) return;

    RowList rows;
    // The row callbacks copy the source and the total, so they don't depend on the vector that
    // SourcesOf returned, which is gone after the loop.
    for (const BonusSource& source : SourcesOf(*kind, base, total))
        rows.Add<ResourceBoardMoreInfoCell>(
            [=](ResourceBoardMoreInfoCell& row) { row.ShowView(source.name, source.amount, total); });
    RefList<ResBuilding> buildings = City().GetResBuildingsByWorldResType(type);
    // Puts the highest level first and keeps buildings of equal level in the order they came:
    // levels 3, 5, 3 become 5, 3, 3, with the two 3s not swapped.
    std::ranges::stable_sort(buildings, std::greater(), [](const Ref<ResBuilding>& each) { return each->Level; });
    for (const Ref<ResBuilding>& building : buildings)
        rows.Add<ResourceBoardBuildInfoCell>([=](ResourceBoardBuildInfoCell& row) { row.ShowView(*building); });
    ShowRows(mRows, std::move(rows));
}
