#pragma once
// Helps to find bundles that stay open: shows which are open and how often each is used. If switched on, it also
// records who acquired and released them.

#include <string>
#include <vector>

#include "engine/core/Enum.h"
#include "engine/text/Format.h"

// The last two are never recorded.
NAMED_ENUM(EnumAssetBundleLifeCycleState, AddDirectRef, RemoveDirectRef, AddIndirectRef, RemoveIndirectRef, Destroy,
           Error)

// One change of a bundle's counts.
struct AssetBundleLifeCycleStack {
    EnumAssetBundleLifeCycleState LifeCycleState;
    double RealtimeSinceStartup;
    uint64_t FrameCount;
    int32_t DirectRefCount, IndirectRefCount;  // after it
    std::vector<std::string> StackFrames;      // the innermost first

    uint32_t CallStackHash() const;
};

namespace AssetBundleDiagnostics {

struct Switches {
    bool ShowResourceLoadingLog = true;               // a line in a file for each bundle that closes
    bool EnableAssetBundleLifeCycleStackLog = false;  // costs a stack trace for each use
};
Switches& Switched();

AssetBundleLifeCycleStack Capture(EnumAssetBundleLifeCycleState state, int32_t directRefCount,
                                  int32_t indirectRefCount);
// Lists the code that made the changes, then each change, the latest first.
std::string DescribeCallingStacks(const std::vector<AssetBundleLifeCycleStack>& stacks);

}  // namespace AssetBundleDiagnostics

namespace AssetBundleLoader {

// To the files of this run's log.
void DumpAllAssetBundleLifeCycles();
void DumpAllAssetBundleLifeCyclesWithCallingStack();
bool IsAssetNameTypePrefab(std::string_view assetBundleName);

}  // namespace AssetBundleLoader

// Green lines in the log, while the debug console has switched them on. So far only heroes' portraits write one.
namespace TTrace {

bool IsEnabled();
void SetEnabled(bool on);
void Write(std::initializer_list<FormatArgument> items);  // texts that are empty are left out
template <class... Args>
void P(const Args&... args) {
    if (IsEnabled()) Write({FormatArgument(args)...});
}

}  // namespace TTrace
