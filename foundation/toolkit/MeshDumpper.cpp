// Writes meshes into log files.

#include "engine/core/Slot.h"
#include "foundation/basic/logging/FileStreamLogger.h"
#include "foundation/toolkit/SkinnedMeshCombiner.h"

namespace {

struct MeshFileStreamLogger : FileStreamLogger {
    MeshFileStreamLogger() : FileStreamLogger("/Mesh") {}
};
Slot<MeshFileStreamLogger> dumpFiles;

template <class... Args>
void DumpLine(std::string_view format, const Args&... args) {
    // The text is formatted here first; the logger gets a finished line under one fixed tag.
    dumpFiles->LogLine("MeshDump", Format(format, args...));
}

std::string TextOf(const Matrix& matrix) {
    std::string text;
    // Rows follow one another without a line break, so a matrix stays on a single log line.
    for (const auto& row : matrix.m) text += Format("[{0} {1} {2} {3}]", row[0], row[1], row[2], row[3]);
    return text;
}

std::string TextOf(const BoneWeight& weight) {
    std::string text;
    // Writes bone and weight for all four places, whatever the weights are.
    for (int i = 0; i < 4; ++i) text += Format("[{0} {1}]", weight.Bones[i], weight.Weights[i]);
    return text;
}

}  // namespace

// Writes three sections, each between a begin and an end line with the mesh's name. An empty list
// leaves just these two lines.
void MeshDumpper::DumpMesh(const Mesh& curMesh) {
    const std::string& name = curMesh.Name();
    DumpLine("Dump mesh vertices.begin:{0}", name);
    // The index is written with each entry, so a vertex can be matched with the bone weights of
    // the same number further down.
    for (size_t i = 0; i < curMesh.Vertices.size(); ++i) {
        const Vector3& vertex = curMesh.Vertices[i];
        DumpLine("VERTICES {0}:{1},{2},{3}", i, vertex.x, vertex.y, vertex.z);
    }
    // The line break at the end sets the sections apart.
    DumpLine("Dump mesh vertices.end:{0}\n", name);
    DumpLine("Dump mesh bindposes.begin:{0}", name);
    for (size_t i = 0; i < curMesh.BindPoses.size(); ++i)
        DumpLine("bindposes {0}:{1}", i, TextOf(curMesh.BindPoses[i].ToBone()));
    DumpLine("Dump mesh bindposes.end:{0}\n", name);
    DumpLine("Dump mesh boneWeights.begin:{0}", name);
    for (size_t i = 0; i < curMesh.BoneWeights.size(); ++i)
        DumpLine("boneWeights{0}:{1}", i, TextOf(curMesh.BoneWeights[i]));
    DumpLine("Dump mesh boneWeights.end:{0}\n", name);
}
