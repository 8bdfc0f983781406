namespace Willowgate;

/// What start-up needs of the resources. Null where there is nothing to fetch: everything then lies beside the program.
public interface IHotUpdate
{
    static IHotUpdate? Current { get; set; }

    /// Brings all that the game needs to its newest version, with its own window and questions, and returns when it may start.
    Task Run();

    /// Makes what is there ready for use. False when that failed and may be tried again.
    Task<bool> Prepare();

    /// Whether the server has got newer resources since the start.
    Task<bool> HasUpdate();

    /// Shows a picture of the first screens: the installed one at once, the server's when it comes.
    void DownLoadPic(string name, Image picture);

    string ResourceVersion { get; }
}
