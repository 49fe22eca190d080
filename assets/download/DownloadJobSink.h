#pragma once
// The waiting jobs of one priority group, with their callbacks. Several jobs for one local path share their callbacks.

#include "assets/download/DownloadJob.h"

enum class EnumSinkContainerType {
    PriorityHeap = 0,  // the greatest priority comes first
    Stack = 1,         // the last one added comes first: what the player looks at now
};

class DownloadJobSink {
public:
    explicit DownloadJobSink(EnumSinkContainerType containerType) : ContainerType(containerType) {}

    const EnumSinkContainerType ContainerType;

    void AddJob(const Ref<DownloadJobDescriptor>& job, const DownloadCallback& success = nullptr,
                const DownloadCallback& failure = nullptr);
    DownloadJob Peek() const { return mJobs.empty() ? nullptr : DownloadJob(Next()); }
    // None when it is empty. The callbacks are those of the job's path.
    Ref<DownloadJobDescriptor> Pop(DownloadCallbackSet& callbacks);
    size_t GetJobCount() const { return mJobs.size(); }
    bool IsEmpty() const { return mJobs.empty(); }
    void Clear();

    // Removes only the callbacks: the job itself stays.
    void CancelCallbackForJob(DownloadJob job, const DownloadCallback& success, const DownloadCallback& failure);
    // Jobs that others have added for the same paths stay, and so do all callbacks: cancel your own before.
    void RemoveJobs(const std::set<const DownloadJobDescriptor*>& jobs);

private:
    const Ref<DownloadJobDescriptor>& Next() const {
        return ContainerType == EnumSinkContainerType::Stack ? mJobs.back() : mJobs.front();
    }

    RefList<DownloadJobDescriptor> mJobs;  // a stack, or a heap with the next one in front
    std::unordered_map<std::string, DownloadCallbackSet> mCallbacks;
};
