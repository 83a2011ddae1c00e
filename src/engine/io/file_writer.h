// Writes files in a thread of its own, so that a save costs the frame nothing. Of what is handed over for one file the
// newest bytes win. What can't be written is logged once and tried again with the next save.
#pragma once
#include <condition_variable>
#include <map>
#include <mutex>
#include <set>
#include <string>
#include <thread>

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
    bool Finish();  // waits for the writes; false when one of them failed
    // Writes what the end of the program interrupted. Comes before anybody reads in the folder.
    void Recover(const std::string& folder);

private:
    using Files = std::map<std::string, std::string>;  // path -> bytes
    void SendFrame();
    void Run();
    bool WriteAll(const Files& files);

    std::mutex _guard;
    std::condition_variable _news, _done;
    Files _frame;                       // what the present frame has handed over
    Files _dirty;                       // of earlier frames, until all of it is on the disk
    std::set<std::string> _complained;  // about these files, until they are written; the thread's own
    bool _isDue = false, _busy = false, _stop = false;
    std::thread _thread;
};

FileWriter& SaveWriter();
