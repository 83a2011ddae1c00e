// Writes files in a thread of its own, so that a save costs the frame nothing. Of what is handed over for one file the
// newest bytes win. What can't be written is logged once and tried again with the next file.
#pragma once
#include <condition_variable>
#include <mutex>
#include <set>
#include <string>
#include <thread>
#include <vector>

class FileWriter {
public:
    FileWriter() = default;
    ~FileWriter();  // finishes first
    FileWriter(const FileWriter&) = delete;
    FileWriter& operator=(const FileWriter&) = delete;

    void Write(std::string path, std::string bytes);
    void Finish();  // returns when everything is written, or could not be

private:
    struct Job {
        std::string path, bytes;
    };
    void RetryFailed();
    void Run();

    std::mutex _guard;
    std::condition_variable _news, _done;
    std::vector<Job> _waiting, _failed;
    std::set<std::string> _complained;  // about these files, until they are written
    bool _busy = false, _stop = false;
    std::thread _thread;
};

FileWriter& SaveWriter();
