#include "foundation/neighbours.h"

std::vector<std::string> Neighbours::Unanswered() const {
    std::vector<std::string> names;
    for (const Known* question : _questions) {
        if (!question->isAnswered) names.push_back(question->name);
    }
    return names;
}

Neighbours& AskNeighbours() {
    static Neighbours neighbours;
    return neighbours;
}
