#pragma once
// Creates the parameters for each way to open the march screen.

#include "city/troops/formations/MarchParams.h"

namespace MarchParamFactory {

Ref<MarchParams> CreateNormalParam(const Ref<BaseTileModel>& tile, EnumMarchMethodType marchMethod);
// `rallyTime` isn't used: the server knows the time by its index.
Ref<MarchParams> CreateMassMarchParam(const Ref<BaseTileModel>& tile, int32_t rallyTimeIndex, int32_t rallyTime,
                                      bool isStrongRally);
Ref<MarchParams> CreateResourceMarchParam(const Ref<BaseTileModel>& tile, int32_t leftResource);
Ref<MarchParams> CreateYuanZhuMarchParam(const Ref<BaseTileModel>& tile, int32_t maxSoldier);  // to reinforce
Ref<MarchParams> CreateJoinMassMarchParam(const Ref<BaseTileModel>& tile, const std::string& teamID,
                                          int32_t maxSoldier);

Ref<MarchParams> CreateEditFormationParam(int32_t formationIndex);
Ref<MarchParams> CreateLadderMarchParam();
Ref<MarchParams> CreateLadderNoEditableParam();  // the peak battle's team with the ladder's number; nobody calls it
Ref<MarchParams> CreateBattlePeakMarchParam();
Ref<MarchParams> CreateSinglePVPMarchParam();
Ref<MarchParams> CreateWorldArenaMarchParam(bool canEdit);
Ref<MarchParams> CreateSmileMarchParam();

}  // namespace MarchParamFactory
