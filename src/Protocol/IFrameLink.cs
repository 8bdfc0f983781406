namespace Willowgate.Protocol;

public delegate void FrameHandler(Frame frame);

/// <summary>One end of a gateway connection: whole frames in, whole frames out, each sender's in its order.</summary>
public interface IFrameLink
{
    bool IsOpen { get; }

    int LocalPort { get; }
    int RemotePort { get; }

    // The counts of both ends tell whether a frame is still in flight.
    int FramesSent { get; }
    int FramesReceived { get; }

    /// <summary>Hands every frame that arrives to the handler, on a worker thread, until the connection ends. The result gives the reason:
    /// null when either side closed it or the network failed, else what the handler or the reader threw.</summary>
    Task<Exception?> Run(FrameHandler handler);

    /// <summary>Takes ownership of a pooled array from `Frame.Write`. After the connection has ended it is dropped.</summary>
    void Send(ArraySegment<byte> frame);

    /// <summary>Ends the connection once the other side has read all that was sent before, or after two seconds.</summary>
    Task Close();

    /// <summary>Ends the connection at once.</summary>
    void Drop();
}
