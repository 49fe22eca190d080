/*
 * Keeps the waiting jobs in one list that serves as a stack or as a heap, and their callbacks in a
 * map by local path. The first job popped for a path takes all its callbacks along; later jobs for
 * that path come without any, unless new ones are added. Each change to a heap must restore its
 * order before the next Peek or Pop.
 */
#include "assets/download/DownloadJobSink.h"

#include <algorithm>

namespace {
// As the heap's less-than, this puts the greatest priority in front: 1500 comes before 1200.
bool IsLater(const Ref<DownloadJobDescriptor>& a, const Ref<DownloadJobDescriptor>& b) {
    return a->Priority < b->Priority;
}
}  // namespace

void DownloadJobSink::AddJob(const Ref<DownloadJobDescriptor>& job, const DownloadCallback& success,
                             const DownloadCallback& failure) {
    mJobs.push_back(job);
    if (ContainerType == EnumSinkContainerType::PriorityHeap) std::push_heap(mJobs.begin(), mJobs.end(), IsLater);
    if (success || failure) mCallbacks[job->LocalPath].Add(success, failure);
}

Ref<DownloadJobDescriptor> DownloadJobSink::Pop(DownloadCallbackSet& callbacks) {
    if (mJobs.empty()) return nullptr;
    // This moves the front job to the back, so that both kinds are taken from there.
    if (ContainerType == EnumSinkContainerType::PriorityHeap) std::pop_heap(mJobs.begin(), mJobs.end(), IsLater);
    Ref<DownloadJobDescriptor> job = std::move(mJobs.back());
    mJobs.pop_back();
    callbacks = {};
    if (auto waiting = mCallbacks.extract(job->LocalPath)) callbacks = std::move(waiting.mapped());
    return job;
}

void DownloadJobSink::Clear() {
    mJobs.clear();
    mCallbacks.clear();
}

void DownloadJobSink::CancelCallbackForJob(DownloadJob job, const DownloadCallback& success,
                                           const DownloadCallback& failure) {
    const auto waiting = mCallbacks.find(job->LocalPath);
    if (waiting != mCallbacks.end()) waiting->second.Remove(success, failure);
}

void DownloadJobSink::RemoveJobs(const std::set<const DownloadJobDescriptor*>& jobs) {
    std::erase_if(mJobs, [&](const Ref<DownloadJobDescriptor>& job) { return jobs.contains(job.Raw()); });
    // Erasing can break the heap order, while a stack simply closes the gaps.
    if (ContainerType == EnumSinkContainerType::PriorityHeap) std::make_heap(mJobs.begin(), mJobs.end(), IsLater);
}
