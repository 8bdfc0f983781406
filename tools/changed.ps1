# changed.ps1 STAMP FOLDER...: ends with 0 when no file in the folders, and none of the build's settings, is newer than the stamp, else with 1.
$stamp, $folders = $args
$built = (Get-Item $stamp).LastWriteTimeUtc
$newer = @(Get-Item Directory.*, .editorconfig -Force) + @(Get-ChildItem $folders -Recurse) |
    Where-Object { $_.LastWriteTimeUtc -gt $built -and $_.FullName.Substring($pwd.Path.Length) -notmatch '[\\/](bin|obj)([\\/]|$)' } |
    Select-Object -First 1
if ($newer) { exit 1 }
exit 0
