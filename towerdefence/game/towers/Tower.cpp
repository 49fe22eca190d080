/*
 * Makes, moves, merges and ends the towers of a battle. A static list holds them; new ones pass
 * through Place, which links tower and seat in both directions, and in normal battles SetLevel and
 * SetArea write the tower back to the save. The model is loaded by callback, so the methods work
 * without one and OnModelLoaded catches up on what was set before. Two updates walk copies of the
 * list: StaticUpdateRender lets towers fight, StaticUpdateRenderAny moves gliding ones and ends
 * boosts. Merges run as glides whose callback is called on arrival.
 */
#include "towerdefence/game/towers/Tower.h"

#include "app/KelSystemManager.h"
#include "effects/BuffComputationSystem.h"
#include "engine/core/Random.h"
#include "towerdefence/game/battle/EliteBattle.h"
#include "towerdefence/game/core/SaveManager.h"
#include "towerdefence/game/entry/Main.h"
#include "towerdefence/game/monsters/Monster.h"
#include "towerdefence/game/towers/TowerRender.h"
#include "towerdefence/game/ui/RenderAPI.h"

namespace TD {
namespace {

constexpr int32_t noFreeSeatTip = 1900002, mergeSound = 42;
constexpr int32_t levelsOfSpecialTower = 6;  // it raises towers of this many levels, from that of a new one on

struct AllTowers {
    RefList<Tower> list;    // in the order of their making
    RefList<Tower> walked;  // the copy that a frame walks, as towers may go meanwhile; kept for its memory
    // Place and CreateTower keep it above the ids they have seen, so an id isn't given twice until
    // Init starts again at 0.
    int32_t nextId = 0;
    SceneObject rangeMarker;
};
Slot<AllTowers> allTowers;

PlacementManager& Seats() { return *BattleManager::GetBattle()->GetPlacementManager(); }
Save_CardData& Cards() { return SaveManager::GetSaveData().m_CardData; }
int32_t BuildLevel() { return SaveManager::GetSaveData().m_TowerResearch.m_TowerBuildLevel; }
int32_t& AutoTowerTimeLeft() {
    return SaveManager::GetBattleData().Skill(EnumBattleSkillType::AutoTower).SkillLeftTime;
}

// One of the active cards, or now and then the special tower.
Ptr<const t_towerBean> DrawCard() {
    std::vector<int32_t> ids;
    for (const auto& [id, card] : Cards().m_TowerLevelInfo)
        if (card.m_Active && id != Tower::SpecialTowerId && t_towerBean::GetConfig(id)) ids.push_back(id);
    // Drawn apart from the others, so its chance doesn't depend on how many cards are active, and
    // it may come even when ids is empty.
    if (Cards().m_TowerLevelInfo.Get(Tower::SpecialTowerId).m_Active &&
        Global::Int(Global::SpecialTowerChance) >= Random::Range(0, 10000))
        return t_towerBean::GetConfig(Tower::SpecialTowerId);
    return ids.empty() ? nullptr : t_towerBean::GetConfig(ids[Random::Range(0, static_cast<int32_t>(ids.size()))]);
}

// Another active card of the tower's family; none if there is only its own.
Ptr<const t_towerBean> FindSuccessor(const Tower& tower) {
    for (const auto& [id, card] : Cards().m_TowerLevelInfo) {
        Ptr<const t_towerBean> bean = t_towerBean::GetConfig(id);
        if (card.m_Active && bean && bean->t_type == tower.GetFamily() && id != tower.GetActorBeanId()) return bean;
    }
    return nullptr;
}

}  // namespace

// ---- making and ending ----

Tower::Tower(int32_t id, const t_towerBean& bean) : mId(id), mTowerBean(bean), mBuffs(BuffData::Parse(bean.t_buff)) {}

void Tower::Init() {
    ClearTowers();
    allTowers->nextId = 0;
}

Ptr<Tower> Tower::Place(int32_t id, const t_towerBean& bean, Ptr<PlacementArea> seat, int32_t level) {
    const Ref<Tower> tower = allTowers->list.emplace_back(Make<Tower>(id, bean));
    allTowers->nextId = std::max(allTowers->nextId, id + 1);
    // The level must be set before SetArea, which writes it to the save.
    tower->mLevel = level;
    tower->mState = seat->IsFight() ? TowerState::Fight : TowerState::Idle;
    tower->mModel.Load(bean.t_res, {tower, &Tower::OnModelLoaded});
    tower->SetArea(seat, /*glides=*/false);
    tower->FaceAsSeat();
    return tower;
}

Ptr<Tower> Tower::CreateTower(Save_TowerSceneInfo info) {
    // After INT32_MAX, no id is left for the next tower.
    if (info.m_TowerId == INT32_MAX || info.m_TowerId == NoId) {
        Log::Error("A tower can't have the id {0}", info.m_TowerId);
        return nullptr;
    }
    allTowers->nextId = std::max(allTowers->nextId, info.m_TowerId + 1);  // the save keeps it, also without a seat
    Ptr<PlacementArea> seat = Seats().GetPlacementArea(info.m_AreaId);
    Ptr<const t_towerBean> bean = t_towerBean::GetConfig(info.m_CfgId);
    // Asks for the living tower rather than IsFree, so a locked seat is accepted, and so is one
    // that still holds the id of a tower that is gone.
    return seat && bean && !GetTower(seat->m_TowerId) ? Place(info.m_TowerId, *bean, seat, info.m_Level) : nullptr;
}

Ptr<Tower> Tower::CreateRandom() {
    const RefList<PlacementArea> idle = Seats().GetPlacementAreas(PlacementType::IdleArea);
    const auto seat = std::ranges::find_if(idle, [](const auto& each) { return each->IsFree(); });
    if (seat == idle.end()) {
        Log::Info("No seat for a tower is free");
        RenderAPI::ShowTip(noFreeSeatTip);
        return nullptr;
    }

    Ptr<EliteBattle> elite = Cast<EliteBattle>(BattleManager::GetBattle());
    const Save_TowerSceneInfo drawn =
        elite ? elite->GetRandomTowerBean() : Save_TowerSceneInfo{.m_Level = BuildLevel()};
    Ptr<const t_towerBean> bean = elite ? t_towerBean::GetConfig(drawn.m_CfgId) : DrawCard();
    if (!bean) return nullptr;

    Ptr<Tower> tower = Place(allTowers->nextId, *bean, *seat, drawn.m_Level);
    if (elite) tower->SetEliteStar(drawn.m_EliteStar);
    BattleManager::GetTemplate("born_1", tower->GetPosition());
    SaveManager::GetSaveData().QuestData.CountBuyTowerNum();
    return tower;
}

void Tower::OnModelLoaded() {
    mModel->SetLocalScale(Vector3::One * Units(mTowerBean.t_scale));
    mModel->SetLayerDeep(ModelLayer);
    mModel->SetName(Format("Tower{0}_Area{1}", mId, mArea->ID));
    mAnimators = mModel->GetAllBelow<Animator>();
    mRender = mModel->GetBelow<TowerRender>();
    // Without a TowerRender the model goes, but the tower stays in the list and keeps its seat,
    // which is one reason why mRender is tested before use.
    if (!mRender) {
        mModel.Release();
        return Log::Error("A tower has no TowerRender");
    }

    mRender->m_AreaId = mArea->ID;
    mRender->ShowLevel(mLevel);
    for (const TowerRender::FireCtrl& muzzle : mRender->m_FirePoint)
        for (const Ref<Node>& flash : muzzle.m_FireEffs) flash->SetActive(false);
    mFlashes.resize(mRender->m_FirePoint.size());
    SetPosition(mPosition);
    PlayAnimation(mAnimation);
    SetVisiable(mIsShown);
    FaceAsSeat();
    const std::string level = IsSpecialTower() ? "??" : std::to_string(mLevel);
    Main::GetInstance()->OpenWindow("tower_hud_wnd", nullptr, {mId, mRender->m_NameSlot->Position(), level});
}

void Tower::Destroy(bool removeLocalData) {
    // The event, the save and the seat need the id, so it is cleared after them. From then on
    // KeepInSave does nothing for a tower that someone still holds.
    RenderAPI::GRenderEvent().OnTowerDestroy.Invoke(mId);
    if (removeLocalData && BattleManager::IsNormal())
        std::erase_if(Cards().m_TowerSceneInfo,
                      [this](const Save_TowerSceneInfo& saved) { return saved.m_TowerId == mId; });
    // Another tower may have taken the seat already; its id must stay.
    if (mArea->m_TowerId == mId) mArea->m_TowerId = NoId;
    mId = NoId;
    mState = TowerState::Idle;
    mRender = nullptr;
    mTarget = nullptr;
    // A pending arrival is dropped and not called.
    mGlide.reset();
    mModel.Release();
    StopAttackSound();
}

void Tower::DestroyTower(Ptr<Tower> tower) {
    // Holds the tower while the list lets go of it, as its seat is needed afterwards.
    const Ref<Tower> removed = tower;
    removed->Destroy(/*removeLocalData=*/true);
    std::erase(allTowers->list, removed);
    Seats().UpdateAreaState(removed->mArea);
}

void Tower::ClearTowers() {
    // The list is emptied before the towers end, and the save keeps its entries, so CreateTower
    // can make them again.
    for (const Ref<Tower>& tower : std::exchange(allTowers->list, {})) tower->Destroy(/*removeLocalData=*/false);
    allTowers->rangeMarker.Release();
}

// Unlike ClearTowers this goes through DestroyTower, so in normal battles the towers leave the
// save too. DestroyTower takes the front one from the list, which ends the loop.
void Tower::JustClearTowers() {
    while (!GetTowers().empty()) DestroyTower(GetTowers().front());
}

void Tower::RestartTowers() {
    for (const Ref<Tower>& tower : GetTowers()) {
        tower->mLastAttackTime = -10000;  // battle time begins anew, and it may shoot at once
        tower->mTarget = nullptr;
        tower->mArea->m_TowerId = tower->mId;  // PlacementManager::OnLoadMap has emptied the seats
        Seats().UpdateAreaState(tower->mArea);
    }
}

void Tower::RefreshTowers() {
    if (!BattleManager::IsNormal()) return;
    // An arrival may remove towers, hence the copy. The glide is taken out before its callback
    // runs; a tower that was removed meanwhile has none and is passed over.
    for (const Ref<Tower>& tower : RefList<Tower>(GetTowers()))  // merges that are under way end first
        if (tower->mGlide && tower->mGlide->arrived) std::exchange(tower->mGlide, std::nullopt)->arrived();
    for (const Ref<Tower>& tower : RefList<Tower>(GetTowers())) {
        tower->SetLevel(std::max(tower->mLevel, BuildLevel()));
        Ptr<const t_towerBean> successor = FindSuccessor(*tower);
        if (!successor) continue;
        // Taken before DestroyTower, which clears the id. The successor gets the same id, seat and
        // level, and CreateTower finds the seat empty because the old tower has left it.
        const Save_TowerSceneInfo info{tower->mArea->ID, tower->mLevel, successor->t_id, tower->mId};
        DestroyTower(tower);
        CreateTower(info);
    }
}

// ---- questions ----

const RefList<Tower>& Tower::GetTowers() { return allTowers->list; }

Ptr<Tower> Tower::GetTower(int32_t id) {
    for (const Ref<Tower>& tower : GetTowers())
        if (tower->mId == id) return tower;
    return nullptr;
}

int32_t Tower::GetFightJiQiangCount() {
    return static_cast<int32_t>(std::ranges::count_if(GetTowers(), [](const Ref<Tower>& tower) {
        // Goes by the seat, not the state, so a gun that is still gliding to its fight seat
        // counts.
        return tower->GetFamily() == Family::MachineGun && tower->mArea->IsFight();
    }));
}

bool Tower::IsTowerStar(int32_t towerCount, int32_t star, int32_t towerType) {
    std::map<int32_t, int32_t> counts;  // by family
    for (const auto& [id, card] : Cards().m_TowerLevelInfo) {
        Ptr<const t_towerBean> bean = t_towerBean::GetConfig(id);
        if (!bean || card.m_Star < star || (towerType != -1 && bean->t_type != towerType)) continue;
        // Families are counted apart: for two cards of three stars and type -1, two flame cards of
        // 3 and 4 stars do, a flame and a cannon card don't. Whether a card is active plays no
        // part.
        ++counts[bean->t_type];
        if (counts[bean->t_type] >= towerCount) return true;
    }
    return false;
}

int32_t Tower::GetStar() const {
    if (!BattleManager::IsNormal()) return mEliteStar;
    const Save_TowerLevelInfo* card = Cards().m_TowerLevelInfo.Find(GetActorBeanId());
    return card ? card->m_Star : 1;
}

// With a build level of 5, levels up to 10 pass and 11 doesn't.
bool Tower::IsSpecialAddLevel(int32_t level) { return level - BuildLevel() < levelsOfSpecialTower; }

int32_t Tower::GetAutoTowerTimeLeft() { return AutoTowerTimeLeft(); }

// May fall below 0, but not so far that it wraps and becomes positive again.
void Tower::SubAutoTowerTimeLeft(int32_t ms) {
    // The floor is -1073741824, so taking off as much again just reaches INT32_MIN without passing
    // it.
    AutoTowerTimeLeft() = std::max(AutoTowerTimeLeft(), INT32_MIN / 2) - ms;
}

void Tower::SetAutoTowerTimeLeft(int32_t ms) {
    const EffectValue bonus = Systems().BuffComputation()->SumAllEffect(AttributeType::TD_AUTOMATIC_SYNTHESIS_TIME);
    AutoTowerTimeLeft() = ms + static_cast<int32_t>(bonus.GetSumValue_Long());
}

// ---- level and seat ----

void Tower::SetLevel(int32_t level) {
    mLevel = level;
    if (mRender) {
        mRender->ShowLevel(level);
        RenderAPI::GRenderEvent().OnHudLevel.Invoke(mId, IsSpecialTower() ? -1 : level);
    }
    KeepInSave();
}

void Tower::Absorb(Ptr<Tower> other) {
    // The other goes first, with its seat and its entry in the save, then SetLevel saves this one.
    // Its level isn't looked at: the result is this tower's plus one, so 3 becomes 4.
    DestroyTower(other);
    SetLevel(mLevel + 1);
    BattleManager::GetTemplate("born_1", mPosition);
    AudioManager::GetInstance().Play3D(mergeSound, mPosition);
}

void Tower::KeepInSave() const {
    if (!BattleManager::IsNormal() || mId == NoId) return;
    std::vector<Save_TowerSceneInfo>& saved = Cards().m_TowerSceneInfo;
    const Save_TowerSceneInfo info{mArea->ID, mLevel, GetActorBeanId(), mId};
    // Found by id, so that a move or a new level replaces the entry and a tower gets no second
    // one.
    const auto savedTower = std::ranges::find(saved, mId, &Save_TowerSceneInfo::m_TowerId);
    if (savedTower == saved.end())
        saved.push_back(info);
    else
        *savedTower = info;
}

void Tower::SetArea(Ptr<PlacementArea> seat, bool glides) {
    const Ref<PlacementArea> previousSeat = std::exchange(mArea, seat);
    // When two towers change places, the other may hold this seat by now, and clearing it would
    // lose that one.
    if (previousSeat && previousSeat->m_TowerId == mId) previousSeat->m_TowerId = NoId;
    seat->m_TowerId = mId;
    Seats().UpdateAreaState(previousSeat);
    Seats().UpdateAreaState(seat);
    KeepInSave();

    if (mRender) mRender->m_AreaId = seat->ID;
    if (glides)
        SetRenderPosition(seat->Position());
    else
        SetPosition(seat->Position());
    if (seat->IsFight()) return;
    // An end in the past lets StaticUpdateRenderAny release the effect in its next pass.
    for (Boost& boost : mBoosts) boost.end = -1;
    StopAttackSound();
}

void Tower::SetHandMove() {
    // A tower in a merge can't be picked up; else its glide, and the arrival with it, would be
    // lost.
    if (mState == TowerState::AutoTower) return;
    mState = TowerState::Move;
    mGlide.reset();
    StopAttackSound();
}

// ---- where it is shown ----

void Tower::SetPosition(const Vector3& position) {
    mPosition = position;
    if (!mRender) return;
    mModel->SetPosition(position);
    RenderAPI::GRenderEvent().OnHudPositon.Invoke(mId, mRender->m_NameSlot->Position());
}

void Tower::SetRenderPosition(const Vector3& position, float seconds) {
    // Starts where the tower is now, so a new target in mid-glide causes no jump. During a merge
    // it is ignored, which keeps the merge's glide.
    if (mState != TowerState::AutoTower) mGlide = Glide{mPosition, position, seconds};
}

void Tower::SetAutoTower(Ptr<Tower> partner, float seconds, Callback<> arrived) {
    mState = partner->mState = TowerState::AutoTower;
    partner->mGlide.reset();
    // The partner is put on its seat first, as its position is the target of the glide below.
    partner->SetPosition(partner->mArea->Position());
    mGlide = Glide{mPosition, partner->mPosition, seconds, 0, std::move(arrived)};
}

void Tower::GlideOn() {
    if (!mGlide) return;
    mGlide->passedSeconds += static_cast<float>(Clock::FrameTime());
    // A glide of 0 seconds ends here at once and so isn't divided by. Of 0.2 seconds, 0.05 put the
    // tower a quarter of the way.
    const bool isThere = mGlide->passedSeconds >= mGlide->seconds;
    SetPosition(isThere ? mGlide->to : Lerp(mGlide->from, mGlide->to, mGlide->passedSeconds / mGlide->seconds));
    if (!isThere) return;
    mState = mArea->IsFight() ? TowerState::Fight : TowerState::Idle;
    FaceAsSeat();
    if (mState == TowerState::Idle) PlayAnimation("stand");
    // Comes last, as the callback may destroy this tower or start another glide; mGlide is emptied
    // first so that this isn't undone.
    std::exchange(mGlide, std::nullopt)->arrived();
}

void Tower::FaceAsSeat() {
    if (mRender) mModel->SetRotation(mArea->GetNode()->Rotation());
    TurnHead(mArea->GetNode()->Forward());
}

void Tower::PlayAnimation(const std::string& ani) {
    mAnimation = ani;
    for (const Ref<Animator>& animator : mAnimators) animator->Play(ani);
}

void Tower::SetVisiable(bool visiable) {
    mIsShown = visiable;
    if (mModel) mModel->SetActive(visiable);
}

// ---- all together ----

void Tower::StaticUpdateRender() {
    allTowers->walked = GetTowers();
    // One that another has driven to an idle seat keeps its state until it is there.
    for (const Ref<Tower>& tower : allTowers->walked)
        if (tower->mState == TowerState::Fight && tower->mArea->IsFight()) tower->Fight();
    // Gives up the references, so that towers destroyed during the walk aren't held until the
    // next.
    allTowers->walked.clear();
}

void Tower::StaticUpdateRenderAny() {
    allTowers->walked = GetTowers();
    for (const Ref<Tower>& tower : allTowers->walked) {
        tower->GlideOn();
        for (Boost& boost : tower->mBoosts)
            if (boost.effect && Clock::RealTime() >= boost.end) boost.effect.Release();
    }
    allTowers->walked.clear();
}

void Tower::ShowTowerLevel(bool show) {
    for (const Ref<Tower>& tower : GetTowers()) RenderAPI::GRenderEvent().OnShowTowerLevel.Invoke(tower, show);
}

void Tower::ClearSounds() {
    for (const Ref<Tower>& tower : GetTowers()) tower->StopAttackSound();
}

void Tower::OnDoubleSpeed() {
    for (const Ref<Tower>& tower : GetTowers())
        if (tower->mState == TowerState::Fight) tower->AttachEffect("buff_6");  // it ends by itself
}

void Tower::OnLoadMap() { allTowers->rangeMarker.Load("effects/attack_range.jpg", &HideAttackRange); }

void Tower::ShowAttackRange(const Vector3& centre, float radius) {
    const SceneObject& marker = allTowers->rangeMarker;
    if (!marker) return;
    marker->SetActive(true);
    marker->SetPosition(centre);
    // Scale is a diameter: a radius of 3 gives 6.
    marker->SetLocalScale(Vector3::One * 2 * radius);
}

void Tower::HideAttackRange() {
    if (allTowers->rangeMarker) allTowers->rangeMarker->SetActive(false);
}

}  // namespace TD
