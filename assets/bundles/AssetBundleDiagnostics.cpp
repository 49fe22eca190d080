/*
 * Records who takes and gives back references to bundles, and writes the loaded bundles and their
 * records to the logs. Capture makes one record with the time, the counts and the calling stack.
 * DescribeCallingStacks turns a bundle's records into text, grouped by a hash of the stack, and
 * the dump with calling stacks writes that text for each loaded bundle. The trace at the end is
 * separate and has a switch of its own.
 */
#include "assets/bundles/AssetBundleDiagnostics.h"

#include "assets/bundles/AssetBundleLoader.h"
#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "engine/text/Parse.h"
#include "engine/time/Clock.h"
#include "foundation/basic/logging/FileStreamLogger.h"

namespace {

Slot<AssetBundleDiagnostics::Switches> switches;
Slot<bool> tracing;

constexpr size_t ownFrames = 4;  // the recorder's own stack frames

struct RefSummary {
    int32_t added = 0, removed = 0;
    // Shows what is still held, then how it came about: 5 added and 3 removed gives "2(5-3)". A
    // caller whose first number isn't 0 hasn't given back as often as it took.
    std::string Text() const { return Format("{0}({1}-{2})", added - removed, added, removed); }
};
// How often one piece of code took and gave back a bundle.
struct CallerSummary {
    RefSummary direct, indirect;

    // Only the four changes of references count. Other states leave the summary as it is, though
    // their records still appear in the lists.
    void Count(EnumAssetBundleLifeCycleState change) {
        using State = EnumAssetBundleLifeCycleState;
        if (change == State::AddDirectRef) ++direct.added;
        if (change == State::RemoveDirectRef) ++direct.removed;
        if (change == State::AddIndirectRef) ++indirect.added;
        if (change == State::RemoveIndirectRef) ++indirect.removed;
    }
};

}  // namespace

// ---- records ----

AssetBundleDiagnostics::Switches& AssetBundleDiagnostics::Switched() { return switches.Get(); }

uint32_t AssetBundleLifeCycleStack::CallStackHash() const {
    // XOR makes the result independent of the order of the frames, and a frame that occurs twice
    // cancels itself out. A record without frames has the hash 0.
    uint32_t hash = 0;
    for (const std::string& frame : StackFrames) hash ^= static_cast<uint32_t>(std::hash<std::string>()(frame));
    return hash;
}

AssetBundleLifeCycleStack AssetBundleDiagnostics::Capture(EnumAssetBundleLifeCycleState state, int32_t directRefCount,
                                                          int32_t indirectRefCount) {
    AssetBundleLifeCycleStack record{state,          Clock::RealTime(), Clock::FrameNumber(),
                                     directRefCount, indirectRefCount,  {}};
    std::string trace = Log::StackTrace();
    // The pieces are views into trace, so trace must outlive them; the record gets its own copies
    // of the frames.
    std::vector<std::string_view> frames = Split(trace, '\n');
    // Starting at index 4 leaves the first frame that isn't the recorder's. A trace of four lines
    // or fewer gives a record without frames.
    for (size_t i = ownFrames; i < frames.size(); ++i)
        if (!frames[i].empty()) record.StackFrames.emplace_back(frames[i]);
    return record;
}

std::string AssetBundleDiagnostics::DescribeCallingStacks(const std::vector<AssetBundleLifeCycleStack>& stacks) {
    // A take and its giving back usually come from different code, so they fall under different
    // hashes unless the frames are the same.
    OrderedMap<uint32_t, CallerSummary> summaries;  // by the hash of the calls that led there
    std::string list, frames, text;
    // Runs from the last record to the first, yet prints each one's own index. Counting remaining
    // down to 0 keeps the unsigned index from wrapping, also when there are no records.
    for (size_t remaining = stacks.size(); remaining > 0; --remaining) {
        const size_t i = remaining - 1;
        const AssetBundleLifeCycleStack& each = stacks[i];
        summaries[each.CallStackHash()].Count(each.LifeCycleState);
        const std::string line = Format("{0:d3}:{1}[{2}({3})]:0x{4:X2} {5}/{6}\n", i, EnumText(each.LifeCycleState),
                                        each.RealtimeSinceStartup, each.FrameCount, each.CallStackHash(),
                                        each.DirectRefCount, each.IndirectRefCount);
        list += line;
        frames += line;
        for (const std::string& frame : each.StackFrames) frames += "  " + frame + "\n";
        frames += "\n";
    }
    for (const auto& [hash, summary] : summaries)
        text += Format("0x{0:X2}  {1} {2} \n", hash, summary.direct.Text(), summary.indirect.Text());
    // Three parts: the sums for each caller, the records one to a line, and the same lines again
    // with their stack frames.
    return text + "\n\n" + list + "\n\n" + frames;
}

// ---- dumps ----

bool AssetBundleLoader::IsAssetNameTypePrefab(std::string_view assetBundleName) {
    // Both slashes are part of the search, so a name that merely starts with "prefab/" doesn't
    // count.
    return assetBundleName.find("/prefab/") != assetBundleName.npos;
}

namespace {

void ListOpenBundles(bool ofPrefabs) {
    for (const Ref<AssetBundleInstance>& instance : AssetBundleLoader::LoadedInstances()) {
        const std::string& name = instance->GetAssetBundleLocator().ToString();
        if (AssetBundleLoader::IsAssetNameTypePrefab(name) == ofPrefabs)
            FileStreamLogger::Instance().LogFormat(LoggerCategory::AssetBundleRef,
                                                   "\tAssetBundle[{0}]: Direct/Indirect:{1}/{2}", name,
                                                   instance->DirectRefCount(), instance->IndirectRefCount());
    }
}

}  // namespace

void AssetBundleLoader::DumpAllAssetBundleLifeCycles() {
    FileStreamLogger::Instance().LogLine(LoggerCategory::AssetBundleRef, "Prefab:");
    // The two calls split the loaded bundles by the same test, so each bundle is listed under
    // exactly one of the headings.
    ListOpenBundles(/*ofPrefabs=*/true);
    FileStreamLogger::Instance().LogLine(LoggerCategory::AssetBundleRef, "");
    FileStreamLogger::Instance().LogLine(LoggerCategory::AssetBundleRef, "Res:");
    ListOpenBundles(/*ofPrefabs=*/false);
}

void AssetBundleLoader::DumpAllAssetBundleLifeCyclesWithCallingStack() {
    for (const Ref<AssetBundleInstance>& instance : LoadedInstances()) {
        std::string name = instance->GetAssetBundleLocator().ToString();
        // With 2 direct and 1 indirect references, "mailsystem/prefab/mailreadview.assetbundle"
        // gives "3_2_1_mailsystem.prefab.mailreadview.dump.txt". The ending must go before the
        // slashes become dots, while the last dot is still the one in front of it.
        name = name.substr(0, name.rfind('.'));
        for (char& c : name)
            if (c == '/') c = '.';
        int32_t direct = instance->DirectRefCount(), indirect = instance->IndirectRefCount();
        FileStreamLogger::Instance().LogLine(
            LoggerCategory::AssetBundleLifeCycleCallingStack,
            Format("{0}_{1}_{2}_{3}.dump.txt", direct + indirect, direct, indirect, name),
            AssetBundleDiagnostics::DescribeCallingStacks(instance->LifeCycleStacks()));
    }
}

// ---- trace ----

// Doesn't fill the slot: that would throw while the program ends.
bool TTrace::IsEnabled() { return tracing.IsFilled() && tracing.Get(); }
// This fills the slot. Until the first call, IsEnabled answers false.
void TTrace::SetEnabled(bool on) { tracing.Get() = on; }

// Doesn't look at the switch itself; that is left to the caller. Items whose text is empty are
// dropped along with their comma, so "a", "" and "b" are written as "a,b,".
void TTrace::Write(std::initializer_list<FormatArgument> items) {
    std::string line = "<color=#00aa00> >>>>";
    for (const FormatArgument& item : items)
        if (std::string text = Format("{0}", item); !text.empty()) line += text + ",";
    Log::Write(LogKind::Log, line + "</color>");
}
