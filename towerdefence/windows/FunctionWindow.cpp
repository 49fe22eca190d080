// The func_open_wnd of Windows.h.
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "towerdefence/windows/WindowParts.h"

namespace TD {
namespace {

// The device keeps which functions each player has heard of.
std::string AnnouncedKey(int32_t funcId) { return "TD_FUNC_ANNOUNCED" + std::to_string(funcId); }

}  // namespace

func_open_wnd::func_open_wnd() : UIAbstract(NoticeLayer()) {}

bool func_open_wnd::IsOpenFunc(FuncId funcId) { return SaveManager::GetFuncOpen().Get(static_cast<int32_t>(funcId)); }

// The shop and the daily tasks have no way in from here, so nothing announces them.
bool func_open_wnd::IsNews(int32_t funcId) {
    using enum FuncId;
    const auto function = static_cast<FuncId>(funcId);
    // None and End are exclusive bounds and are tested first, so an id outside them never reaches
    // the device's record. The last test reads the current stage, so a battle must exist by then.
    return function > None && function < End && function != Shop && function != DailyTasks &&
           !UserDefaultSecured::GetBoolForKeyWithUserId(AnnouncedKey(funcId)) &&
           GuideManager::CheckAndSaveGuideKeyByStage(BattleManager::GetBattle()->GetCurStage(), /*needSave=*/false);
}

// True means that the card's window has opened and Finish will call finishCall later. False means
// that nobody will call it, so the caller has to go on by itself, as battle_start_wnd::OnClose
// does.
bool func_open_wnd::TestOpenFunc(int32_t funcId, Callback<> finishCall) {
    using enum FuncId;
    if (!IsNews(funcId)) return false;
    const auto function = static_cast<FuncId>(funcId);
    if (function == SignIn) {
        GameLogic::s_Dispatcher().OnFuncOpen.Invoke(funcId);  // the guide shows it, without a card
        return false;
    }
    if (function == SpecialTower) AddSpecialTower();
    return static_cast<bool>(UIManager::OpenWindow("func_open_wnd", nullptr, {funcId, finishCall}));
}

void func_open_wnd::AddSpecialTower() {
    auto& cards = SaveManager::GetSaveData().m_CardData.m_TowerLevelInfo;
    // An entry that is already there stays as it is, so a repeated announcement can't overwrite
    // its progress.
    if (!cards.Has(Tower::SpecialTowerId)) cards.Set(Tower::SpecialTowerId, {Tower::SpecialTowerId, true, 1});
}

void func_open_wnd::OnOpen() {
    constexpr int32_t names = 2800000, descriptions = 2810000;
    constexpr int32_t shownMs = 1500;
    mFunction = UserData<int32_t>(0);
    SetImage(mView.m_icon, Format("td_func_{0}", mFunction));
    // Both texts are found by adding the function's id to a base: function 3 has its name at
    // 2800003 and its description at 2810003.
    RenderAPI::SetTextLan(mView.m_name, names + mFunction);
    RenderAPI::SetTextLan(mView.m_desc, descriptions + mFunction);
    mView.m_card->SetAnchoredPosition({});
    PopIn(mView.m_card);
    After(shownMs, &func_open_wnd::FlyAway);
}

// To the function's place.
void func_open_wnd::FlyAway() {
    constexpr double flight = 0.5, rest = 0.05;  // seconds
    // Without a node named after the id, the card just shrinks where it is.
    if (Ptr<Node> place = mView.m_places->Find(std::to_string(mFunction)))
        Tween::Move(mView.m_card, place->Position(), flight);
    Tween::Scale(mView.m_card, Vector3::One * 0.1f, flight);
    // About 550 ms, so the tweens have ended before Finish closes the window.
    After(static_cast<int32_t>((flight + rest) * 1000), &func_open_wnd::Finish);
}

void func_open_wnd::Finish() {
    Close();
    // The save answers IsOpenFunc, the device's key answers IsNews. Both are written before the
    // event, so its listeners already find the function open.
    SaveManager::GetFuncOpen().Set(mFunction, true);
    UserDefaultSecured::SetBoolForKeyWithUserId(AnnouncedKey(mFunction), true);
    UserDefaultSecured::Flush();
    GameLogic::s_Dispatcher().OnFuncOpen.Invoke(mFunction);
    UserData<Callback<>>(1)();
}

void func_open_wnd::OnClose() { BattleManager::Play(); }

}  // namespace TD
