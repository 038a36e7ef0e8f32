#!/usr/bin/env bash
# interface.sh build/debug/stage FOLDER: takes the pictures of the loading overlay and the common dialogs, on each device
# and in several languages, into a folder for each of these pairs.
set -e
stage=$(realpath "$1") pictures=$(realpath -m "$2") here=$(dirname "$(realpath "$0")")

# play DEVICE LANGUAGE SCRIPT [TABLE]
play() {
  mkdir -p "$pictures/$1-$2" && cd "$pictures/$1-$2"
  {
    echo "device $1"
    echo "language $2"
    [ -z "$4" ] || echo "texts $here/$4"
    cat "$here/$3.stage"
  } | "$stage"
}

for device in small iphone web; do
  for language in English German; do
    for script in startup loading dialogs; do play $device $language $script; done
  done
  play $device English languages
  for script in loading languages; do play $device Korean $script Languages.csv; done
done
play small Japanese loading Languages.csv
