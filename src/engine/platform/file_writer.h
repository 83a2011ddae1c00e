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

    // What is handed over in one frame belongs together, a price and what it has paid for: whenever the program ends,
    // all of it is on the disk or nothing. All files lie in one folder.
    void Write(std::string path, std::string bytes);
    void NextFrame();
    void Finish();  // returns when everything is written, or could not be
    // Writes what the end of the program interrupted. Comes before anybody reads in the folder.
    static void Recover(const std::string& folder);

private:
    struct File {
        std::string path, bytes;
    };
    using Job = std::vector<File>;
    static bool WriteAll(const Job& files, std::string& error);
    File* LastWaiting(const std::string& path);
    void SendFrame();
    void KeepFailed(Job job);
    void RetryFailed();
    void Run();

    std::mutex _guard;
    std::condition_variable _news, _done;
    std::vector<Job> _waiting, _failed;
    Job _frame;                         // what the present one has handed over
    std::set<std::string> _complained;  // about these files, until they are written
    bool _busy = false, _stop = false;
    std::thread _thread;
};

FileWriter& SaveWriter();
