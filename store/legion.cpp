#include "store/legion.h"

void legion::gain(int more) {
  int rank = level(), gathered = saturatingAdd(experience(), more);
  for (; rank < highestLevel && gathered >= experienceFor(rank); ++rank) gathered -= experienceFor(rank);
  level() = rank;
  experience() = gathered;
}
