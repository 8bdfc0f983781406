/*
 * Feeds reply texts to GateCenterResponses.Read and compares the outcome, address and port as one
 * text, with an empty text for null.
 */
namespace Willowgate.Tests.Net;

/// <summary>Possible replies of the gateway lookup service.</summary>
public class LookupTests
{
    /// <summary>
    /// A complete refusal is still an object: its empty address leaves two spaces, and its empty
    /// port reads as 0. A reply without a result object gives null.
    /// </summary>
    [Theory]
    [InlineData("""{"GateCenterResponse":{"Code":"0","Message":""},"GateCenterResult":{"Address":"127.0.0.1","Port":"9181"}}""", "True 127.0.0.1 9181")]
    [InlineData("""{"GateCenterResponse":{"Code":0,"Message":null},"GateCenterResult":{"Address":"127.0.0.1","Port":9181}}""", "True 127.0.0.1 9181")]
    [InlineData("""{"GateCenterResponse":{"Code":5,"Message":"full"},"GateCenterResult":{"Address":"","Port":""}}""", "False  0")]
    [InlineData("""{"GateCenterResponse":{"Code":"5","Message":"full"}}""", "")]
    [InlineData("""{"GateCenterResponse":"0"}""", "")]
    [InlineData("<html>", "")]
    public void Numbers_may_be_strings_and_an_invalid_reply_gives_null(string text, string read)
    {
        var node = GateCenterResponses.Read(text);
        Assert.Equal(read, node is null ? "" : $"{node.IsFound} {node.gateCenterResult.Address} {node.Port}");
    }
}
