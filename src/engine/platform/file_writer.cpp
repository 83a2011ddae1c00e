#include "engine/platform/file_writer.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/platform/files.h"

FileWriter::~FileWriter() {
    Finish();
    {
        const std::lock_guard lock(_guard);
        _stop = true;
    }
    _news.notify_one();
    if (_thread.joinable()) _thread.join();
}

void FileWriter::Write(std::string path, std::string bytes) {
    const std::lock_guard lock(_guard);
    if (!_thread.joinable()) _thread = std::thread(&FileWriter::Run, this);
    RetryFailed();
    const auto known = std::ranges::find(_waiting, path, &Job::path);
    if (known != _waiting.end()) {
        known->bytes = std::move(bytes);
    } else {
        _waiting.push_back({std::move(path), std::move(bytes)});
    }
    _news.notify_one();
}

void FileWriter::Finish() {
    std::unique_lock lock(_guard);
    if (!_thread.joinable()) return;
    RetryFailed();
    _news.notify_one();
    _done.wait(lock, [&] { return _waiting.empty() && !_busy; });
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
        const bool written = WriteFile(job.path, job.bytes, &error);
        lock.lock();
        _busy = false;
        if (written) {
            _complained.erase(job.path);
        } else {
            if (_complained.insert(job.path).second) LogError("{} could not be written: {}", job.path, error);
            if (!std::ranges::count(_waiting, job.path, &Job::path)) _failed.push_back(std::move(job));
        }
        if (_waiting.empty()) _done.notify_all();
    }
}

FileWriter& SaveWriter() {
    static FileWriter writer;
    return writer;
}
