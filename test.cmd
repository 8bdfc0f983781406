@echo off
rem The same as "test", for Windows.
cd /d "%~dp0"
dotnet run tools/test.cs
