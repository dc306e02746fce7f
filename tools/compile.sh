# Compiles through ccache, so that checkouts share objects: sh tools/compile.sh CCACHE COMPILER ARGUMENTS...

# It sees all paths relative to the checkout. The next two let it use headers that were read before, and read those only
# when they changed. The namespace leaves out what it kept while some of our own headers were read before, too: that can
# be out of date.
export HERE="${0%/tools/*}" CCACHE_BASEDIR='$HERE'  # in a value, it takes each $ for the start of a name
export CCACHE_NOHASHDIR=1 CCACHE_SLOPPINESS=pch_defines,time_macros
export CCACHE_INODECACHE=1 CCACHE_NAMESPACE=standard-headers

# Where it can't write all of its usual folder, it would compile nothing.
can_write() {
  mkdir -p "$1/tmp" 2>/dev/null || return
  for folder in "$1" "$1"/*/ "$1"/*/*/; do [ -w "$folder" ] || [ ! -e "$folder" ] || return; done
}
can_write "$("$1" --get-config cache_dir)" || export CCACHE_DIR='$HERE/build/ccache'

# A header that was read before and still lies there counts as a part of the new one, and nothing is found again.
for word; do case $word in *.gch) rm -f "$word" ;; esac; done

exec "$@"
