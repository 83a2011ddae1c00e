// Decodes an Ogg Vorbis file while it plays.
#pragma once
#include <vorbis/vorbisfile.h>

#include <memory>
#include <string>

class VorbisStream {
public:
    // `from`: where it begins, in seconds. A loop goes on at the file's beginning.
    VorbisStream(std::shared_ptr<const std::string> file, bool loops, double from = 0)
        : _file(std::move(file)), _loops(loops), _from(from) {}
    ~VorbisStream();
    VorbisStream(const VorbisStream&) = delete;
    VorbisStream& operator=(const VorbisStream&) = delete;

    // Returns false unless the file is Ogg Vorbis, 44.1 kHz, mono or stereo. Takes a millisecond; the first Read does
    // it if nobody else has.
    bool Open();
    double Seconds() { return ov_time_total(&_decoder, -1); }
    double Position() { return _isOpen ? ov_time_tell(&_decoder) : 0; }  // in seconds
    // 16 bit stereo. A loop has no gap at its seam; other streams end in silence.
    void Read(char* samples, int bytes);

private:
    std::shared_ptr<const std::string> _file;
    bool _loops, _isOpen = false, _isMono = false;
    double _from;
    OggVorbis_File _decoder;
};
