#include "towerdefence/TDSystem.h"

#include "net/SFSCommand.h"
#include "scene/core/SceneSystem.h"
#include "ui/core/UIManager.h"

namespace {
struct TDStartBattleCommand : SFSCommand {
    TDStartBattleCommand() : SFSCommand("td.enter") {}
    void OnConstructBody(SFSObject&) override {}
};
}  // namespace

bool TDSystem::OnInitialize(const SFSObject* data) {
    if (!IsInitialized() && data && data->ContainsKey("td_info")) SynStage(data->GetSFSObject("td_info"));
    return true;
}

void TDSystem::SynStage(const SFSObject& data) {
    auto& [current, highest] = BattleDataManager;
    highest = data.EnsureGetInt("m_l");
    current = std::max(1, data.EnsureGetInt("c_l"));
    if (current == highest) ++current;
}

void TDSystem::EnterTowerGame(bool showHangUpAlert) {
    ShowHangUpAlert = showHangUpAlert;
    UIManager::ShowWaitInterface();
    Make<TDStartBattleCommand>()->Send({this, [this](const SFSObject& reply) {
                                            UIManager::HideWaitInterface();
                                            SynStage(reply);
                                            Manager().Scene()->TrySwitchScene(SceneType::TDBattle);
                                        }});
}
