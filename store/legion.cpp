#include "store/legion.h"

void legion::gain(int more) {
  int rank = level(), gathered = saturatingAdd(experience(), more);
  for (; rank < highestLevel && gathered >= experienceFor(rank); ++rank) gathered -= experienceFor(rank);
  level() = rank;
  experience() = gathered;
}

std::string legion::progress() {
  const int rank = level();
  return std::to_string(experience()) + "/" + (rank < highestLevel ? std::to_string(experienceFor(rank)) : "Max");
}
