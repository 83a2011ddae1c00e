// Decodes an Ogg Vorbis file while it plays.
#pragma once
#include <vorbis/vorbisfile.h>

#include <memory>
#include <string>

class VorbisStream {
public:
    VorbisStream(std::shared_ptr<const std::string> file, bool loops) : _file(std::move(file)), _loops(loops) {}
    ~VorbisStream();
    VorbisStream(const VorbisStream&) = delete;
    VorbisStream& operator=(const VorbisStream&) = delete;

    // Returns false unless the file is Ogg Vorbis, 44.1 kHz, mono or stereo. Takes a millisecond; the first Read does
    // it if nobody else has.
    bool Open();
    double Seconds() { return ov_time_total(&_decoder, -1); }
    // 16 bit stereo. A loop has no gap at its seam; other streams end in silence.
    void Read(char* samples, int bytes);

private:
    std::shared_ptr<const std::string> _file;
    bool _loops, _isOpen = false, _isMono = false;
    OggVorbis_File _decoder;
};
