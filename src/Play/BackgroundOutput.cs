using System.Collections.Concurrent;
using System.Text;

namespace Willowgate.Play;

/// <summary>Prints on a thread of its own: a terminal in which the player selects text takes no
/// output, and must not stop the game.</summary>
sealed class BackgroundOutput : TextWriter
{
    const int PatienceMilliseconds = 500;

    readonly BlockingCollection<string> _texts = [];

    public BackgroundOutput(TextWriter terminal)
    {
        var printer = new Thread(() =>
        {
            foreach (string text in _texts.GetConsumingEnumerable())
                try
                {
                    terminal.Write(text);
                }
                catch (IOException)
                {
                    // The terminal has been closed, or the disk of its file is full.
                }
        })
        { IsBackground = true };
        printer.Start();
        AppDomain.CurrentDomain.ProcessExit += (_, _) =>
        {
            _texts.CompleteAdding();
            printer.Join(PatienceMilliseconds);
        };
    }

    public override Encoding Encoding => Encoding.UTF8;

    public override void Write(char value) => Write(value.ToString());
    public override void WriteLine(string? value) => Write(value + NewLine);

    public override void Write(string? value)
    {
        if (value is { Length: > 0 } && !_texts.IsAddingCompleted)
            _texts.Add(value);
    }
}
