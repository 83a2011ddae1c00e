/*
 * Writes files on a background thread, so that a frame doesn't wait for the disk. Write collects
 * files, NextFrame queues them as one job, and Run writes the jobs in order without holding the
 * lock. Failed jobs return to the front of the queue when the next one is sent. A job of several
 * files goes through a journal, from which Recover repeats it if it was cut short. `_guard`
 * protects the state that both threads use.
 */
#include "engine/platform/file_writer.h"

#include <algorithm>
#include <filesystem>
#include <utility>

#include "engine/base/log.h"
#include "engine/platform/files.h"
#include "engine/scene/world.h"

namespace {

const FrameStep Frames(FramePhase::Window, [] { SaveWriter().NextFrame(); });

// Holds files that belong together until all of them are written: for each a line with its name, one with its size, and
// its bytes.
std::string JournalIn(const std::string& folder) {
    return folder + "/unfinished";
}

std::string FolderOf(const std::string& path) {
    return std::filesystem::path(path).parent_path().string();
}

}  // namespace

FileWriter::~FileWriter() {
    // Sends what is left and waits for it; Run then finds `_stop` with an empty queue and returns.
    Finish();
    {
        const std::lock_guard lock(_guard);
        _stop = true;
    }
    _news.notify_one();
    if (_thread.joinable()) _thread.join();
}

// An earlier one will be written over by it.
FileWriter::File* FileWriter::LastWaiting(const std::string& path) {
    for (auto job = _waiting.rbegin(); job != _waiting.rend(); ++job) {
        const auto known = std::ranges::find(*job, path, &File::path);
        if (known != job->end()) return &*known;
    }
    return nullptr;
}

void FileWriter::Write(std::string path, std::string bytes) {
    const std::lock_guard lock(_guard);
    // A file written twice in a frame keeps only its last bytes.
    const auto known = std::ranges::find(_frame, path, &File::path);
    if (known != _frame.end()) {
        known->bytes = std::move(bytes);
    } else {
        _frame.push_back({std::move(path), std::move(bytes)});
    }
}

void FileWriter::NextFrame() {
    const std::lock_guard lock(_guard);
    SendFrame();
}

void FileWriter::SendFrame() {
    if (_frame.empty()) return;
    if (!_thread.joinable()) _thread = std::thread(&FileWriter::Run, this);
    // Failed jobs are older than this frame, so they go before it and it overwrites them.
    RetryFailed();
    _waiting.push_back(std::exchange(_frame, {}));
    _news.notify_one();
}

void FileWriter::Finish() {
    std::unique_lock lock(_guard);
    SendFrame();
    if (!_thread.joinable()) return;
    // SendFrame returns before its own retry when the frame is empty.
    RetryFailed();
    _news.notify_one();
    // Also ends when a write fails again, since that job moves to `_failed`, not to the queue.
    _done.wait(lock, [&] { return _waiting.empty() && !_busy; });
}

// Its next try must not bring back what is older than the files on the disk by then.
void FileWriter::KeepFailed(Job job) {
    // A single file is dropped if a newer version waits. A group is kept and takes over the newest
    // bytes, since its other files may still be needed.
    bool isOutdated = job.size() == 1;
    for (File& file : job) {
        const File* newer = LastWaiting(file.path);
        if (newer) file.bytes = newer->bytes;
        isOutdated &= newer != nullptr;
    }
    if (!isOutdated) _failed.push_back(std::move(job));
}

void FileWriter::RetryFailed() {
    _waiting.insert(_waiting.begin(), std::make_move_iterator(_failed.begin()), std::make_move_iterator(_failed.end()));
    _failed.clear();
}

void FileWriter::Run() {
    std::unique_lock lock(_guard);
    while (true) {
        _news.wait(lock, [&] { return _stop || !_waiting.empty(); });
        if (_waiting.empty()) return;
        Job job = std::move(_waiting.front());
        _waiting.erase(_waiting.begin());
        _busy = true;
        lock.unlock();
        std::string error;
        const bool written = WriteAll(job, error);
        lock.lock();
        _busy = false;
        const std::string& name = job.front().path;
        if (written) {
            _complained.erase(name);
        } else {
            // Logs only the first failure in a row; a success makes the name count as new again.
            if (_complained.insert(name).second) LogError("{} could not be written: {}", name, error);
            KeepFailed(std::move(job));
        }
        if (_waiting.empty()) _done.notify_all();
    }
}

// --- Files that belong together

bool FileWriter::WriteAll(const Job& files, std::string& error) {
    const std::string journal = JournalIn(FolderOf(files.front().path));
    if (files.size() > 1) {
        std::string all;
        for (const File& file : files) {
            all += std::filesystem::path(file.path).filename().string() + "\n" + std::to_string(file.bytes.size()) +
                   "\n" + file.bytes;
        }
        // No file is touched before the journal is written, so an interruption later on leaves
        // enough to repeat the whole job.
        if (!WriteFile(journal, all, &error)) return false;
    }
    bool isWritten = true;  // one that can't be keeps back none of the others
    for (const File& file : files) isWritten &= WriteFile(file.path, file.bytes, &error);
    // Leaves the journal for Recover.
    if (!isWritten) return false;
    std::error_code ignored;  // else it is written once more at the next start
    if (files.size() > 1) std::filesystem::remove(journal, ignored);
    return true;
}

void FileWriter::Recover(const std::string& folder) {
    const std::string journal = JournalIn(folder);
    const auto all = ReadFile(journal);
    if (!all) return;
    Job files;
    for (size_t at = 0; at < all->size();) {
        // For the name a, the size 3 and the bytes xyz, the line ends are at 1 and 3, the bytes
        // start at 4 and the next entry at 7.
        const size_t name = all->find('\n', at), size = name == all->npos ? name : all->find('\n', name + 1);
        const size_t length = size == all->npos ? 0 : std::strtoull(&(*all)[name + 1], nullptr, 10);
        if (size == all->npos || length > all->size() - size - 1) {
            LogError("{} is damaged: what belonged together may be written in part", journal);
            files.clear();
            break;
        }
        files.push_back({folder + "/" + all->substr(at, name - at), all->substr(size + 1, length)});
        at = size + 1 + length;
    }
    std::string error;
    for (const File& file : files) {
        // Keeps the journal, so that a later call can try again.
        if (!WriteFile(file.path, file.bytes, &error)) return LogError("{} could not be written: {}", file.path, error);
    }
    std::error_code ignored;
    std::filesystem::remove(journal, ignored);
}

FileWriter& SaveWriter() {
    static FileWriter writer;
    return writer;
}
