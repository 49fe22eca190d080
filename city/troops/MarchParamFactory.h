/*
 * Gives each occasion for a march its own function, all with the common counted base MarchParam as
 * their result. The result is an empty Ref, so test it before use.
 */
#pragma once
// What the march view is opened for.

#include "engine/core/Ref.h"
#include "engine/core/Unbuilt.h"

class BaseTileModel;
// Declared with its underlying type, the enum can be passed by value here without its definition;
// the type has to match the one there.
enum class EnumMarchMethodType : int32_t;

class MarchParam : public Counted {};

namespace MarchParamFactory {
inline Ref<MarchParam> CreateNormalParam(const Ref<BaseTileModel>& tile, EnumMarchMethodType marchMethod) {
    return Unbuilt(), nullptr;
}
inline Ref<MarchParam> CreateResourceMarchParam(const Ref<BaseTileModel>& tile, int32_t leftResource) {
    return Unbuilt(), nullptr;
}
inline Ref<MarchParam> CreateJoinMassMarchParam(const Ref<BaseTileModel>& tile, const std::string& teamID,
                                                int32_t maxSoilder) {
    return Unbuilt(), nullptr;
}
inline Ref<MarchParam> CreateYuanZhuMarchParam(const Ref<BaseTileModel>& tile, int32_t maxSoldier) {
    return Unbuilt(), nullptr;
}
inline Ref<MarchParam> CreateEditFormationParam(int32_t formationIndex) { return Unbuilt(), nullptr; }
inline Ref<MarchParam> CreateLadderMarchParam() { return Unbuilt(), nullptr; }
inline Ref<MarchParam> CreateBattlePeakMarchParam() { return Unbuilt(), nullptr; }
inline Ref<MarchParam> CreateSinglePVPMarchParam() { return Unbuilt(), nullptr; }
}  // namespace MarchParamFactory
