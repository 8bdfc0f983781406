namespace Willowgate.Gallery;

static class Program
{
    static int Main(string[] args) => 0;
}
