#include "engine/io/file_writer.h"

#include <filesystem>
#include <utility>

#include "engine/base/log.h"
#include "engine/io/files.h"
#include "engine/scene/world.h"

namespace {

const FrameStep Frames(FramePhase::Window, [] { SaveWriter().NextFrame(); });

// The journal holds a batch of files until all are written. Per file: a line with its name, a line with its size, then
// its bytes.
std::string JournalIn(const std::string& folder) {
    return folder + "/unfinished";
}

std::string FolderOf(const std::string& path) {
    return std::filesystem::path(path).parent_path().string();
}

}  // namespace

FileWriter::~FileWriter() {
    Finish();
    {
        const std::lock_guard lock(_guard);
        _stop = true;
    }
    _wake.notify_one();
    if (_thread.joinable()) _thread.join();
}

void FileWriter::Write(std::string path, std::string bytes, std::string_view task) {
    const std::lock_guard lock(_guard);
    _frame[std::move(path)] = {std::move(bytes), std::string(task)};
}

void FileWriter::NextFrame() {
    const std::lock_guard lock(_guard);
    if (!_frame.empty()) SendFrame();
}

bool FileWriter::Finish() {
    std::unique_lock lock(_guard);
    _done.wait(lock, [&] { return !_busy; });  // a batch that is failing right now gets one more try
    if (!_frame.empty() || !_dirty.empty()) SendFrame();
    _done.wait(lock, [&] { return !_isDue && !_busy; });
    return _dirty.empty();
}

void FileWriter::SendFrame() {
    _frame.merge(_dirty);  // merge keeps the frame's newer bytes
    _dirty = std::exchange(_frame, {});
    _isDue = true;
    if (!_thread.joinable()) _thread = std::thread(&FileWriter::Run, this);
    _wake.notify_one();
}

void FileWriter::Run() {
    std::unique_lock lock(_guard);
    while (true) {
        _wake.wait(lock, [&] { return _stop || _isDue; });
        if (!std::exchange(_isDue, false)) return;
        Files files = std::exchange(_dirty, {});
        _busy = true;
        lock.unlock();
        const bool isWritten = WriteAll(files);
        lock.lock();
        _busy = false;
        if (!isWritten) _dirty.merge(files);  // so that the next journal includes this batch
        _done.notify_all();
    }
}

bool FileWriter::WriteAll(const Files& files) {
    const auto write = [this](const std::string& path, const File& file) {
        std::string error;
        const bool isWritten = WriteFile(path, file.bytes, &error);
        if (isWritten) _loggedFailures.erase(path);
        if (!isWritten && _loggedFailures.insert(path).second) {
            LogError("{}{} could not be written: {}", file.task, path, error);
        }
        return isWritten;
    };
    const std::string journal = JournalIn(FolderOf(files.begin()->first));
    if (files.size() > 1) {
        std::string all;
        for (const auto& [path, file] : files) {
            const std::string name = std::filesystem::path(path).filename().string();
            all += fmt::format("{}\n{}\n{}", name, file.bytes.size(), file.bytes);
        }
        if (!write(journal, {std::move(all), files.begin()->second.task})) return false;
    }
    bool isWritten = true;  // one failure doesn't stop the other files
    for (const auto& [path, file] : files) isWritten &= write(path, file);
    std::error_code ignored;  // a leftover journal is just replayed at the next start
    if (isWritten) std::filesystem::remove(journal, ignored);
    return isWritten;
}

void FileWriter::Recover(const std::string& folder) {
    const std::string journal = JournalIn(folder);
    const auto all = ReadFile(journal);
    if (!all) return;
    std::map<std::string, std::string> files;
    for (size_t at = 0; at < all->size();) {
        const size_t name = all->find('\n', at), size = name == all->npos ? name : all->find('\n', name + 1);
        const size_t length = size == all->npos ? 0 : std::strtoull(&(*all)[name + 1], nullptr, 10);
        if (size == all->npos || length > all->size() - size - 1 || all->find('/', at) < name) {
            LogError("{} is damaged: what belonged together may be written in part", journal);
            std::error_code ignored;
            std::filesystem::remove(journal, ignored);
            return;
        }
        files[folder + "/" + all->substr(at, name - at)] = all->substr(size + 1, length);
        at = size + 1 + length;
    }
    for (auto& [path, bytes] : files) Write(path, std::move(bytes));
    Finish();
}

FileWriter& SaveWriter() {
    static FileWriter writer;
    return writer;
}
