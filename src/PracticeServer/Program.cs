namespace Willowgate.PracticeServer;

static class Program
{
    static int Main(string[] args) => 0;
}
