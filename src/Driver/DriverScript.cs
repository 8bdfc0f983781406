using System.Text.RegularExpressions;
using Willowgate.PracticeServer;

namespace Willowgate.Driving;

/// <summary>Runs a script file: one step per line, "#" begins a comment line, and an argument with spaces goes in double quotes.</summary>
public sealed partial class DriverScript(Driver game, string pictureFolder)
{
    public const string Help = """
        as ROLE                 enters the world as new, warrior, mage or taoist; again, it changes the role
        launch                  starts at the splash, as a player's first start does
        read-ahead              from here on windows and figures appear some frames late, as on the real clock
        repeatable              from here on time passes only when all loads and messages are done, so that all runs are alike
        server LINE             a command of the practice server ("server help" lists them)
        open WINDOW             opens a window by its class
        press PATH              PATH is like UISocial/row#2/take: windows, names of objects, or texts; @X,Y is a pixel of the picture
        double PATH             a double click
        hold PATH SECONDS
        hover PATH
        drag PATH PATH          or: drag PATH RIGHT DOWN, in pixels
        wheel PATH NOTCHES      negative scrolls down
        type PATH TEXT          replaces the text of a field
        key KEY [SECONDS]       Enter, Escape, Left, A, D1, F1 and so on
        wait SECONDS
        expect PATH [SECONDS]   waits until it is shown; a text is a path too: expect UISocial/暂无邮件
        absent PATH [SECONDS]   waits until it is gone
        moved                   fails if the hero stands where he stood at "as" or at the last "mark"
        mark
        read PATH               prints its texts
        dump [PATH]             prints the paths of what can be read and pressed
        picture NAME            writes NAME.png
        """;

    Cell _marked;

    /// <summary>False when a step has failed, which is printed, with a picture of that moment, or when an error was logged.</summary>
    public bool Run(IEnumerable<string> lines)
    {
        foreach (var (index, line) in lines.Select(line => line.Trim()).Index())
        {
            if (line.Length == 0 || line[0] == '#')
                continue;
            try
            {
                Do([.. Words().Matches(line).Select(word => word.Groups["word"].Value)]);
            }
            catch (Exception e) when (e is DriverException or FormatException or ArgumentException)
            {
                Console.WriteLine($"FAILED line {index + 1}, {line}: {e.Message}");
                Picture("failed");
                return false;
            }
        }
        return game.Errors.Count == 0;
    }

    void Do(string[] words)
    {
        switch (words)
        {
            case ["as", var role]:
                game.Enter(Enum.Parse<SampleRole>(role, ignoreCase: true));
                _marked = Driver.Hero.At;
                break;
            case ["launch"]: game.Launch(); break;
            case ["read-ahead"]: Assets.ReadsAhead = true; break;
            case ["repeatable"]: game.MakeRepeatable(); break;
            case ["server", .. var line]: game.Command(string.Join(' ', line)); break;
            case ["open", var window]: game.Open(window); break;
            case ["press", var path]: game.Press(path); break;
            case ["double", var path]: game.DoubleClick(path); break;
            case ["hold", var path, var seconds]: game.Hold(path, double.Parse(seconds)); break;
            case ["hover", var path]: game.Hover(path); break;
            case ["drag", var from, var to]: game.Drag(from, to); break;
            case ["drag", var from, var right, var down]: game.Drag(from, float.Parse(right), float.Parse(down)); break;
            case ["wheel", var path, var notches]: game.Wheel(path, float.Parse(notches)); break;
            case ["type", var path, .. var text]: game.Type(path, string.Join(' ', text)); break;
            case ["key", var key, .. var rest]: game.PressKey(Enum.Parse<Key>(key, ignoreCase: true), Seconds(rest, 0.02)); break;
            case ["wait", var seconds]: game.Wait(double.Parse(seconds)); break;
            case ["expect", var path, .. var rest]: game.Until(() => Driver.Sees(path), Seconds(rest, 10), "it is shown"); break;
            case ["absent", var path, .. var rest]: game.Until(() => !Driver.Sees(path), Seconds(rest, 10), "it is gone"); break;
            case ["mark"]: _marked = Driver.Hero.At; break;
            case ["moved"]: game.Until(() => Driver.Hero.At != _marked, 1, "the hero has moved"); break;
            case ["read", var path]: Console.WriteLine($"{path}: {game.Read(path)}"); break;
            case ["dump", .. var path]: Console.WriteLine(Driver.Dump(string.Concat(path))); break;
            case ["picture", var name]: Picture(name); break;
            default: throw new DriverException($"There is no such step. There are:\n{Help}");
        }
    }

    void Picture(string name)
    {
        string file = Path.GetFullPath(Path.Combine(pictureFolder, name + ".png"));
        game.Picture(file);
        Console.WriteLine(file);
    }

    static double Seconds(string[] words, double usual) => words.Length == 0 ? usual : double.Parse(string.Join(' ', words));

    [GeneratedRegex("""
        "(?<word>[^"]*)"|(?<word>\S+)
        """)]
    private static partial Regex Words();
}
