# changed.ps1 STAMP FOLDER...: ends with 0 when no file in the folders is newer than the stamp, else with 1.
$stamp, $folders = $args
if (-not (Test-Path $stamp)) { exit 1 }
$built = (Get-Item $stamp).LastWriteTimeUtc
$newer = Get-ChildItem $folders -Recurse | Where-Object { $_.LastWriteTimeUtc -gt $built -and $_.FullName -notmatch '[\\/](bin|obj)([\\/]|$)' } | Select-Object -First 1
if ($newer) { exit 1 }
exit 0
