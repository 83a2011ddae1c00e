// Frame statistics for the driver's `stats` command: the time and drawing costs of each frame since the last reset.
#pragma once
#include <map>
#include <string>
#include <vector>

class FrameStatistics {
public:
    void AddFrame(double milliseconds);
    double Most(const std::string& name) const { return Quantile(name, 1); }
    std::string Describe() const;

private:
    double Quantile(const std::string& name, double share) const;
    std::map<std::string, std::vector<double>> _series;
};
