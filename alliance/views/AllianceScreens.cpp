/*
 * Defines the AllianceSystem methods that open the alliance's pages, each with a body that
 * consists of a call to Unbuilt(); IsAllianceInfoViewOpen also returns its result. The arguments
 * are not used. ShowAllianceListIfNoAlliance, ShowAllianceInfoView and IsAllianceInfoViewOpen have
 * the same signatures as the definitions in AllianceInfoView.cpp, and C++ allows one definition of
 * each in a program, so the two files can't be linked together.
 */
#include "alliance/core/AllianceSystem.h"

void AllianceSystem::ShowAllianceListIfNoAlliance(bool needGuide) { Unbuilt(); }
void AllianceSystem::ShowAllianceSearchView(EnumAllianceSearchType type) { Unbuilt(); }
void AllianceSystem::ShowAlertAddAllianceView() { Unbuilt(); }
void AllianceSystem::ShowAllianceGuideView(const Ref<AllianceModel>& suggested, bool isSystemAlliance) { Unbuilt(); }
void AllianceSystem::ShowJoinAllianceInfoView(const std::string& allianceId) { Unbuilt(); }
void AllianceSystem::ShowAllianceCreateView() { Unbuilt(); }
void AllianceSystem::ShowAllianceInfoView(const Ref<AllianceModel>& alliance, bool needGuide) { Unbuilt(); }
bool AllianceSystem::IsAllianceInfoViewOpen() { return Unbuilt(); }
void AllianceSystem::ShowAllianceDetailsView(const Ref<AllianceModel>& alliance) { Unbuilt(); }
void AllianceSystem::ShowAllianceDetailsViewByFriend(const Ref<AllianceModel>& alliance) { Unbuilt(); }
void AllianceSystem::ShowAllianceMemberListView(const std::string& allianceId, const std::string& serverId) {
    Unbuilt();
}
void AllianceSystem::ShowAllianceManagerFunView(const std::string& playerUid) { Unbuilt(); }
void AllianceSystem::ShowAllianceManagerView() { Unbuilt(); }
void AllianceSystem::ShowAllianceInviteView() { Unbuilt(); }
void AllianceSystem::ShowAllianceInternalRankingView() { Unbuilt(); }
void AllianceSystem::ShowAllianceSettingView() { Unbuilt(); }
void AllianceSystem::ShowAllianceAuthorityView() { Unbuilt(); }
void AllianceSystem::ShowAllianceAnnounceEditorView() { Unbuilt(); }
