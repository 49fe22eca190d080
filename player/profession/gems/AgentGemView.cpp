/*
 * Shows the gems in the equipment of the current agent, one piece at a time. ShowView picks the
 * agent and requests his gems; the drawing is left to RefreshView, which runs on a gem message, a
 * change of the player's level or a click on another piece. It hands the slots of the chosen piece
 * to the slot cells and fills two lists, with the effects of the single gems and of their link. A
 * slot cell keeps what it was last given, and decides from that what a click does.
 */
#include "player/profession/gems/AgentGemView.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "city/items/ItemSpec.h"
#include "config/general/LordTables.h"
#include "engine/reactive/MessageBroker.h"
#include "player/models/PlayerModel.h"
#include "player/profession/PlayerAgentEffectProvider.h"
#include "player/profession/gems/AgentAllGemView.h"
#include "player/profession/gems/AgentGemChangeView.h"
#include "player/profession/gems/AgentGemEffectView.h"
#include "player/profession/gems/AgentGemPresentCell.h"
#include "progression/purchases/PackOffers.h"
#include "ui/ViewParts.h"
#include "ui/effects/ImageExtension.h"

// ---- a slot ----

class AgentGemSlotCell : public UIItem {
public:
    // Runs again on the same cell at each redraw, also for another piece, so parts are switched
    // both on and off and the texts emptied before the early return.
    void ShowView(int32_t equipId, const AgentSlotInfo& slot) {
        mSlot = slot.Config;
        mEquipId = equipId;
        mTypes = slot.Types();
        // A gem without its config row counts as none, so the code below may use the row freely.
        mGem = slot.GemInfo && slot.GemInfo->Config ? slot.GemInfo : nullptr;
        const bool isGem = mGem != nullptr;
        // A gem in the slot outweighs the level: with Unlock_Lv 20 and a player of level 15, an
        // empty slot is locked but a filled one is open.
        mIsLocked = !isGem && Me().Level.Value() < mSlot->Unlock_Lv;
        for (Ptr<Node> part : {mGemIcon->GetNode(), mGemBackground->GetNode(), Ptr<Node>(mLevelPart)})
            part->SetActive(isGem);
        mLock->SetActive(mIsLocked);
        mGemPart->SetActive(!mIsLocked);
        mAddMark->SetActive(!isGem);
        mLockText->SetText(LockText());
        mGemName->SetText(isGem ? mGem->Name() : "");
        mGemLevel->SetText(isGem ? Format("Lv.{0}", mGem->Level) : "");
        // The dot marks an open, empty slot for which HasGemOfTypes finds a gem; the click asks
        // the same question and then leads to the choice of gems.
        mRedDot->SetActive(!isGem && !mIsLocked && PlayerAgents().AgentGemControl.HasGemOfTypes(mTypes));
        if (!isGem) return;
        mGemIcon->SetHotImageId(mGem->Icon());
        mGemBackground->SetSprite(SpriteCollectionManager::GetSprite(ItemSpec::GetItemQualityBg(mGem->Color())));
        mLevel->SetText(std::to_string(mGem->Level));
    }

private:
    void OnBind(Binder& node) override {
        node("GemBg", mGemBackground)("GemIcon", mGemIcon);
        node("NodeStrengthenLv", mLevelPart)("NodeStrengthenLv/LblStrengthenLv", mLevel);
        node("LockNode", mLock)("LockNode/LockTips", mLockText);
        node("GemInfoNode", mGemPart)("GemInfoNode/GemName", mGemName)("GemInfoNode/GemLv", mGemLevel);
        node("GemInfoNode/AddSpr", mAddMark);
        node("RedPointDigital", mRedDot)("mBtnArea", &AgentGemSlotCell::OnClickSlot);
    }

    std::string LockText() const { return Lang::GetString(Lang::Needed, Format("Lv.{0}", mSlot->Unlock_Lv)); }

    // The cases exclude each other from the top down: a locked slot tells its level, a filled one
    // shows its gem, an empty one lets him choose, and packs are offered when he has nothing that
    // fits.
    void OnClickSlot() {
        if (!mSlot) return;
        if (mIsLocked) return UIManager::CreateToast(LockText());
        if (mGem) return void(AgentGemEffectView::Open(mGem));
        // Asked again at the click, so that it goes by the gems he has now and not by those at the
        // last redraw.
        if (PlayerAgents().AgentGemControl.HasGemOfTypes(mTypes))
            return AgentGemChangeView::Open(nullptr, mEquipId, mSlot->Id, mTypes);
        if (!mTypes.empty()) OfferGems(mTypes[0]);
    }

    // Type 1 gives Agent_Slot_1 itself, type 3 the value two above it. The first config row of the
    // type lends its name to the offer; without such a row the general word is used.
    static void OfferGems(int32_t type) {
        const auto gem = Agent_GemConfig::FirstBy<&Agent_GemConfigLine::Type>(type);
        // These packs are numbered by the gems' types, not by slots.
        const auto packs = static_cast<EnumIAPResType>(static_cast<int32_t>(EnumIAPResType::Agent_Slot_1) + type - 1);
        const std::string name = gem ? Lang::GetString(gem->Name) : Lang::GetString("rts_name_99679");  // "gems"
        PackOffers::TellLack(name, PackOffers::Those(packs), 119046);                                   // "Go"
    }

    Ref<AdvancedImage> mGemBackground;
    Ref<UIHotImage> mGemIcon;
    Ref<Node> mLevelPart, mLock, mGemPart, mAddMark, mRedDot;
    Ref<StyledText> mLevel, mLockText, mGemName, mGemLevel;
    // Points to a config row that the cell doesn't own. It is null until the first ShowView, and
    // clicks before that are ignored.
    const Agent_SlotConfigLine* mSlot = nullptr;
    int32_t mEquipId = 0;
    std::vector<int32_t> mTypes;
    Ref<AgentGemInfo> mGem;
    bool mIsLocked = false;
};

// ---- the page ----

void AgentGemView::OnBind(Binder& node) {
    node("EquipContent/mSprPoster", mPoster);
    node("EquipContent/mBtnPool", &AgentAllGemView::Open);
    // "Each piece of your equipment has four slots for gems. Fill all..."
    node("EquipContent/mBtnInfo", [] { UIManager::ShowNoticeAlert(Lang::GetString("agent_qualification_26")); });
    node("EquipContent/Equips/GemEquip{0}", mGemEquips, AgentEquipInfo::COUNT_MAX, &AgentGemView::OnClickEquip);
    node("GemContent/GemSlot{0}", mSlots, AgentSlotInfo::COUNT_MAX);
    node("EffectContent/GemEffect/GemEffectNoTips", mNoGemEffectHint);
    node("EffectContent/GemEffect/GemEffectScroll", mGemEffects);
    node("EffectContent/LinkEffect/LinkEffectNoTips", mNoLinkEffectHint);
    node("EffectContent/LinkEffect/LinkEffectScroll", mLinkEffects);
}

void AgentGemView::OnInitializeComponent() {
    MessageBroker::Receive<AgentGemMessage>({this, &AgentGemView::RefreshView}).AddTo(Disposables());
    // Locks depend on the player's level, so a level gained while the page is open has to redraw
    // the slots.
    Me().Level.ObserveChange().Subscribe({this, &AgentGemView::RefreshView}).AddTo(Disposables());
}

// Sets just the poster and the icons of the pieces. Slots and effects are drawn by RefreshView
// once the gem message comes.
void AgentGemView::ShowView() {
    mAgent = PlayerAgents().GetCurrentAgentInfo();
    mCurrentEquipIndex = 0;
    mPoster->SetHotImageId(mAgent->Poster);
    // The icon names count pieces from 1: for an agent of type 2, the first piece has
    // agent_equip_icon_2_1.
    for (size_t i = 0; i < mGemEquips.size(); ++i)
        mGemEquips[i]->SetHotImageId(
            Format("agent_equip_icon_{0}_{1}", static_cast<int32_t>(mAgent->AgentType), i + 1));
    PlayerAgents().AgentGemControl.SendGetGemInfos();
}

void AgentGemView::OnClickEquip(int index) {
    if (!mAgent || index == mCurrentEquipIndex) return;
    mCurrentEquipIndex = index;
    RefreshView();
}

void AgentGemView::RefreshView() {
    // A message or a new level may come before ShowView has picked an agent.
    if (!mAgent) return;
    // The index counts from 0 and the equipment ids from 1, so index 2 stands for piece 3.
    const int32_t equipId = mCurrentEquipIndex + 1;
    for (int32_t i = 0; i < std::ssize(mGemEquips); ++i)
        ImageExtension::SetGrayForUI(mGemEquips[i], i != mCurrentEquipIndex);
    // The smaller of both sizes bounds the loop, so neither the cells nor the slots are read past
    // their end.
    if (const AgentEquipInfo* equip = mAgent->GetAgentEquipInfo(equipId))
        for (size_t i = 0; i < std::min(mSlots.size(), equip->Slots.size()); ++i)
            mSlots[i]->ShowView(equipId, equip->Slots[i]);

    const AgentGems gems = mAgent->GetGemInfosByEquipId(equipId);
    // The link's effects are copied into a vector of pairs, the form that ShowEffects takes for
    // both lists.
    std::vector<std::pair<GameEffect, float>> linked;
    for (const auto& [effect, value] :
         AgentGemControl::GetEffectByGemInfosLink(gems, equipId, static_cast<int32_t>(mAgent->AgentType)))
        linked.emplace_back(effect, value);
    ShowEffects(mGemEffects, mNoGemEffectHint, AgentGemControl::GetEffectByGemInfos(gems));
    ShowEffects(mLinkEffects, mNoLinkEffectHint, linked);
}

void AgentGemView::ShowEffects(Ptr<Node> list, Ptr<Node> noTips,
                               const std::vector<std::pair<GameEffect, float>>& effects) {
    constexpr size_t maxRows = 4;  // a link may have more effects, which aren't listed
    // Of six effects the first four get a row, in the order given; with none, the hint appears
    // instead.
    const std::vector shown(effects.begin(), effects.begin() + std::min(effects.size(), maxRows));
    noTips->SetActive(shown.empty());
    ShowItems<AgentGemAtrrCell>(
        list, shown, [](AgentGemAtrrCell& row, const auto& effect) { row.ShowEffect(effect.first, effect.second); });
}
