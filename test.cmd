@echo off
rem The same as "test", for Windows.
setlocal
cd /d "%~dp0"
dotnet run tools/test.cs
