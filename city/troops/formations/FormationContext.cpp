/*
 * Holds the choice of heroes, plane and soldiers for one march and keeps the values derived from
 * it in step. An initializer picked from the march parameters fills it first; later changes go
 * through HandleUserModify, and a saved formation can replace the whole choice. Heroes and plane
 * come first, then the soldier cap, then the soldiers, then load, time, power and stamina, because
 * each stage builds on the ones before. BuildContext finally turns the choice into a march, and
 * snapshots record the steps on the way.
 */
#include "city/troops/formations/FormationContext.h"

#include "app/localization/Lang.h"
#include "city/resources/ResourceModel.h"
#include "city/troops/formations/FormationInitializers.h"
#include "city/troops/formations/FormationSources.h"
#include "engine/core/Sort.h"
#include "engine/data/JsonValue.h"
#include "heroes/core/behaviour/HeroBehaviorProviderFactory.h"
#include "player/config/UnlockDataProvider.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

namespace {

// A single PVP match takes precedence over editing; only a real march depends on its target and
// method.
Ref<HeroBehaviorMarchDataProvider> HeroProviderFor(const MarchParams& param) {
    using namespace HeroBehaviorProviderFactory;
    if (param.IsSinglePVP) return CreateHeroBehaviorSinglePvpDataProvider();
    return param.IsEditFormation ? CreateHeroEditFormationDataProvider(/*isPvp=*/false)
                                 : CreateMarch(param.DstTileModel, param.MarchMethod);
}

// One refused kind is enough to turn the whole formation down. Kinds without an army model are
// passed over here and don't count as refused.
bool HasRefusedTroops(const SavedMarchFormationInfo& saved, Ptr<BaseTileModel> target) {
    return std::ranges::any_of(saved.TroopCountMap, [&](const auto& troop) {
        const Ptr<ArmyModel> army = OwnTroops().GetArmyModelById(troop.first);
        return army && !TroopController::CheckDistinationCanTroopArmyType(target, army->ArmyType);
    });
}

// The heroes and the plane of a formation that can't march now: "(name)(name)", and the status of the march without
// them.
struct BusyParts {
    std::string Names;
    // Each unavailable part overwrites this, so if both a hero and a plane are busy, the one
    // listed last decides.
    EnumFormationArmyStatusType StatusWithoutThem = EnumFormationArmyStatusType::Unknown;
};

// He isn't asked about missing soldiers, only told of them when the formation is applied.
BusyParts BusyPartsOf(const SavedMarchFormationInfo& saved) {
    BusyParts busy;
    // Parts of other types add no name, so a formation that lacks only soldiers yields empty Names
    // and is applied without a question.
    for (const InvalidFormationPart& part : saved.TryGetInvalidParts()) {
        if (part.PartType == EnumFormationPartType::Plane) {
            busy.Names += Format("({0})", Formations::Planes().GetAirplaneInfo(part.ItemId)->Name());
            busy.StatusWithoutThem = EnumFormationArmyStatusType::UseFormationPlaneCannotUse;
        } else if (part.PartType == EnumFormationPartType::Hero) {
            const auto hero = Make<HeroCardInfo>(std::stoi(part.ItemId), EnumHeroDataSource::Others);
            busy.Names += Format("({0})", hero->Name());
            busy.StatusWithoutThem = EnumFormationArmyStatusType::UseFormationSomeHeroCannotUse;
        }
    }
    return busy;
}

}  // namespace

int32_t FormationArmyData::CheckAndResetMarchArmyNumber(const FormationContext& context) {
    const int32_t countOfOthers = context.GetCurrentMarchArmyNumberWithoutThisArmy(Model->Id);
    // With a cap of 1000 and 700 soldiers of other kinds, a count of 500 is cut to 300. If the
    // others alone exceed the cap, the inner maximum makes the room 0 instead of negative.
    CurrentCount = std::min(CurrentCount, std::max(context.MaxTotalSoldierCountWithBuff.Value() - countOfOthers, 0));
    return CurrentCount;
}

// ---- questions ----

std::vector<std::string> FormationContext::GetHeroUids() const {
    std::vector<std::string> uuids;
    for (const Ref<HeroCardInfo>& hero : HeroList) uuids.push_back(hero->UUID);
    return uuids;
}

bool FormationContext::IsExistHero(int32_t heroSpecId) const {
    return std::ranges::any_of(HeroList.Items(), [&](const Ref<HeroCardInfo>& hero) { return hero->Id == heroSpecId; });
}

int32_t FormationContext::GetCurrentMarchArmyNumberWithoutThisArmy(const std::string& armyId) const {
    int32_t sum = 0;
    for (const Ref<FormationArmyData>& entry : ArmyList)
        if (entry->Model->Id != armyId) sum += entry->CurrentCount;
    return sum;
}

OrderedMap<std::string, int32_t> FormationContext::GetBuffParamSelectedTroops() const {
    OrderedMap<std::string, int32_t> troops;
    // Kinds left at zero are dropped, so the march lists only troops that really go.
    for (const Ref<FormationArmyData>& entry : ArmyList)
        if (entry->CurrentCount > 0) troops[entry->Model->Id] = entry->CurrentCount;
    return troops;
}

bool FormationContext::IsAirplaneOpen() { return Unlocks().IsNewUnlockLevelUnlocked(EnumUnlockType::FJSD); }

// ---- its beginning ----

void FormationContext::InitWithMarchParam(const Ref<MarchParams>& param) {
    // Stored before anything else, since sorting, snapshots and the later recalculations read the
    // parameters from here.
    MarchParam = param;
    // Events' teams have fewer heroes than a march, except the smiley treasure's team.
    const bool isTeam = param->FormationIndex == LADDER_FORMATION_INDEX ||
                        param->FormationIndex == PEAK_BATTLE_FORMATION_INDEX || param->IsSinglePVP ||
                        param->IsWorldArena();
    MaxHeroSlots = isTeam ? TeamHeroSlots : Formations::Marches().GetMarchMaxHeroSlots();
    Formations::Troop().ForgetCachedHeroes();  // heroes may have improved since the last march

    const auto chooseHeroesFrom = [this](const Ref<::HeroBehaviorMarchDataProvider>& provider) {
        HeroBehaviorMarchDataProvider = provider;
        // The copy is the same list, so the provider sees each change, and may outlive this.
        provider->SelectedHeroList = [heroes = HeroList] { return heroes.Items(); };
    };
    chooseHeroesFrom(HeroProviderFor(*param));
    UpdateContextWithInitializer(*IFormationContextInitializer::For(*param));
    RecordSnapshot(EnumFormationModifiedBehavior::Init);

    // Not earlier: the team counts how many soldiers it may have with the provider above.
    if (param->IsPeakBattle || param->IsSmileBattle)
        chooseHeroesFrom(HeroBehaviorProviderFactory::CreateHeroEditFormationDataProvider(/*isPvp=*/true));
    else if (param->IsWorldArena())
        chooseHeroesFrom(HeroBehaviorProviderFactory::CreateHeroWorldArenaDataProvider());
}

// Hidden heroes and planes can't march, so they mustn't change the cap or any other value.
void FormationContext::UpdateContextWithInitializer(IFormationContextInitializer& initializer) {
    if (!Formations::HidesHeroes()) initializer.InitHeroes(*this);
    if (!Formations::HidesPlanes()) initializer.InitAirPlane(*this);
    // Must stand between the two: heroes and plane can alter the cap, and the soldiers offered
    // next have to fit into it.
    RefreshMaxSoldierCount();
    OfferArmies(initializer);
}

// Split off so that OfferArmiesAnew can fill in the soldiers again while the heroes, the plane and
// the cap stay as they are.
void FormationContext::OfferArmies(IFormationContextInitializer& initializer) {
    initializer.InitArmies(*this);
    CalculateValidCanLoadResource();
    CalculateMarchTime();
    CalculatePower();
    CalculateStamina();
}

void FormationContext::SortArmyList() {
    // The negated value makes ascending keys put the troops with the highest march value first.
    SortByKey(ArmyList, [this](const Ref<FormationArmyData>& entry) {
        return -TroopController::MarchSortValue(*entry->Model, *MarchParam);
    });
}

// ---- what the player does ----

void FormationContext::HandleUserModify(EnumFormationModifiedBehavior type) {
    using Change = EnumFormationModifiedBehavior;
    // The cases differ in how much of the soldier list may be touched; the values derived from it
    // are recalculated afterwards for all of them.
    switch (type) {
        case Change::Init:
        case Change::ClickFormation: break;
        // AutoSelect has already filled or emptied the list before it calls this. Refreshing the
        // list again here would refill one that was just emptied.
        case Change::AutoSelect: RefreshMaxSoldierCount(); break;
        // The slider changes an entry's own count, so only the published total has to follow; the
        // cap and the other kinds stay.
        case Change::SlideArmyCount:
            CurrentTotalSoldierCount.SetValue(GetCurrentMarchArmyNumberWithoutThisArmy(""));
            break;
        case Change::AddHero:
        case Change::RemoveHero:
        case Change::ChangeHero:
            RefreshMaxSoldierCount();
            // While the total is still valid, the soldiers the player picked are left alone; only
            // an invalid total is worked out anew.
            if (!IsSoldierTotalCountValid()) RefreshArmyList(/*reset=*/false);
            break;
        default:  // the plane, or effects on the cap
            RefreshMaxSoldierCount();
            RefreshArmyList(/*reset=*/false);
    }
    CalculateValidCanLoadResource();
    CalculatePower();
    CalculateMarchTime();
    // Stamina is skipped for the slider alone, whose steps change nothing but the number of
    // soldiers.
    if (type != Change::SlideArmyCount) CalculateStamina();
    // Only a numbered formation is marked as modified; with index 0 or below the status stays.
    if (MarchParam->FormationIndex > 0) FormationArmyStatus = EnumFormationArmyStatusType::ClickFormationSelfModified;
    RecordSnapshot(type);
}

// Makes the button a toggle, but if the player has since slid all soldiers to zero, the next press
// fills the list instead of emptying it.
bool FormationContext::DoesAutoSelectEmpty() const { return mIsAutoSelected && TotalSoldierCount() > 0; }

void FormationContext::AutoSelect() {
    // Must be asked before the list is refreshed, as that changes the total it depends on. If the
    // flag is false, a press fills the list and sets it; a second press with 500 soldiers chosen
    // empties the list and clears it.
    const bool empties = DoesAutoSelectEmpty();
    RefreshArmyList(empties);
    mIsAutoSelected = !empties;
    HandleUserModify(EnumFormationModifiedBehavior::AutoSelect);
}

void FormationContext::OfferArmiesAnew() {
    OfferArmies(*IFormationContextInitializer::For(*MarchParam));
    ArmyCountChangedObservable.OnNext();
}

// A reset zeroes the entries but keeps them in the list. Observers are told once, after all counts
// are final.
void FormationContext::RefreshArmyList(bool reset) {
    if (reset) {
        for (const Ref<FormationArmyData>& entry : ArmyList) entry->CurrentCount = 0;
        CurrentTotalSoldierCount.SetValue(0);
    } else {
        Formations::Troop().UpdateArmyList(*this);
    }
    ArmyCountChangedObservable.OnNext();
}

// Checks run from hard refusals to a question: nothing saved or a refused kind ends it, while busy
// heroes or planes only need his consent. Editing ignores the call altogether.
void FormationContext::TryUseSavedFormation(int32_t index) {
    if (MarchParam->IsEditFormation) return;
    const Ptr<SavedMarchFormationInfo> saved = Formations::Troop().TryGetSavedFormation(index);
    if (!saved) return void(UIManager::CreateConfirmAlert(Lang::GetString(103685)));  // "Nothing is saved there yet..."
    // "Only these troops can attack it: {0}"
    if (HasRefusedTroops(*saved, MarchParam->DstTileModel))
        return ToastOf("alliance_boss_15", TroopController::AcceptedTroopNames(MarchParam->DstTileModel).value_or(""));

    const BusyParts busy = BusyPartsOf(*saved);
    if (busy.Names.empty()) return ApplyValidFormationFromSavedData(index);

    // Stays in force if he declines. If he agrees, the callback applies the formation first and
    // sets the status last, so that it replaces whatever applying left there. The status is
    // captured by value because the local busy is gone by then.
    FormationArmyStatus = EnumFormationArmyStatusType::UseFormationAndFail;
    const auto applyWithoutThem = [this, index, status = busy.StatusWithoutThem] {
        ApplyValidFormationFromSavedData(index);
        FormationArmyStatus = status;
    };
    // "Not ready to march: {0}. Use the formation without them?"
    UIManager::CreateConfirmAlert(Lang::GetString("MarchFormationTip1", busy.Names), {this, applyWithoutThem});
}

void FormationContext::ApplyValidFormationFromSavedData(int32_t index) {
    using enum EnumFormationArmyStatusType;
    MarchParam->FormationIndex = index;
    // The formation is looked up again by index, because a confirmation may come well after the
    // first check.
    UpdateContextWithInitializer(
        *Make<SavedFormationInitializer>(Formations::Troop().TryGetSavedFormation(index), /*isUseFormationMode=*/true));
    ArmyCountChangedObservable.OnNext();
    // The two checks read one status left by the initializer, so at most one of the messages
    // appears.
    if (FormationArmyStatus == TotalLeadershipNotEnough) ToastOf(103693);  // "The formation is too large for this..."
    if (FormationArmyStatus == ActualCountLessThanSaved) ToastOf(103697);  // "Not all soldiers of the formation are..."
    RecordSnapshot(EnumFormationModifiedBehavior::ClickFormation);
}

void FormationContext::SaveFormation(bool isOnlySaveHero, Callback<> onSaved) {
    // The ladder has a message of its own.
    const bool showsToast = MarchParam->FormationIndex != LADDER_FORMATION_INDEX;
    // The flag is captured by value, so a change of FormationIndex before the answer doesn't alter
    // the choice of message. The caller's callback runs whether or not the toast is shown.
    Formations::Troop().RequestSaveMarchFormationsV2(*this, isOnlySaveHero, [showsToast, onSaved] {
        if (showsToast) ToastOf(137665);  // "The formation is saved."
        onSaved();
    });
}

Ref<MarchContext> FormationContext::BuildContext(EnumMarchMethodType marchMethod) {
    using enum EnumMarchMethodType;
    const auto march = Make<MarchContext>();
    march->MarchMethod = marchMethod;
    march->FormationCtx = Ptr<FormationContext>(this);

    // This stays unless a plane is chosen, unlocked and idle. A chosen plane that is busy brings a
    // message, but the march is still built without it.
    march->AirplaneId = "-1";  // none
    if (const Ptr<::AirplaneInfo> plane = AirplaneInfo.Value(); plane && IsAirplaneOpen()) {
        if (plane->IsIdle()) {
            march->AirplaneId = plane->Config.IDStr;
            // The cast gives null for any other kind of plane, so its success alone tells whether
            // this is a limited-time one.
            march->IsExperienceAirplane = bool(Cast<LimitTimeAirplaneInfo>(plane));
        } else {
            ToastOf("airplane_incompatible");
        }
    }

    const bool isTeam = marchMethod == MeathodLadder || marchMethod == MethodPeakBattle ||
                        marchMethod == MethodSinglePVP || marchMethod == MethodWorldArenaBattle;
    // In the team battles busy heroes take part too; for any other march they are left out without
    // a message.
    for (const Ref<HeroCardInfo>& hero : HeroList)
        if (isTeam || hero->IsIdle()) march->AddHeroId(hero);
    march->SelectedTroops = GetBuffParamSelectedTroops();
    return march;
}

// Records his steps for a log that is sent with the march.
void FormationContext::RecordSnapshot(EnumFormationModifiedBehavior type) {
    JsonValue troops(JsonValue::Kind::List);
    // Each kind with soldiers is written as id, chosen count and free count: 300 chosen of 500
    // free with id "a" gives "a_300_500".
    for (const Ref<FormationArmyData>& entry : ArmyList)
        if (entry->CurrentCount != 0)
            troops.Add(Format("{0}_{1}_{2}", entry->Model->Id, entry->CurrentCount, entry->Model->Free.Value()));
    // "c" is his step, "l" what the troops can carry, "m" the troops.
    JsonValue snapshot;
    snapshot.Set("c", EnumText(type)).Set("idx", MarchParam->FormationIndex).Set("l", CanLoadResourceWithBuff.Value());
    snapshot.Set("total", TotalSoldierCount()).Set("m", troops);

    const bool slides = type == EnumFormationModifiedBehavior::SlideArmyCount;
    // Consecutive slider steps collapse into the latest one, so one drag doesn't flood the log. A
    // step of another type in between keeps the earlier slide as an entry of its own.
    if (slides && !mSnapshots.empty() && mSnapshots.back().BehaviorType == type) mSnapshots.pop_back();
    mSnapshots.push_back({type, snapshot.Text()});
}
