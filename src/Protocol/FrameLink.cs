/*
 * Runs a socket with two independent loops: `Run` reads and hands frames to the handler, while
 * `Write`, started by the constructor, sends what `Send` has queued. They share `_late`, whose
 * cancellation disposes the stream and so ends both. `Close` lets the queue drain first, whereas
 * `Drop` cancels at once. The task from `Close` completes when `Run` ends, so it depends on `Run`
 * having been started.
 */
using System.Buffers;
using System.Net;
using System.Net.Sockets;
using System.Threading.Channels;

namespace Willowgate.Protocol;

/// <summary>One end of a gateway connection over TCP.</summary>
public sealed class FrameLink : IFrameLink
{
    static readonly TimeSpan s_farewell = TimeSpan.FromSeconds(2);

    readonly NetworkStream _stream;
    readonly FrameReader _reader;
    readonly Channel<ArraySegment<byte>> _outgoing = Channel.CreateUnbounded<ArraySegment<byte>>(new() { SingleReader = true });
    readonly CancellationTokenSource _late = new();
    readonly TaskCompletionSource _ended = new(TaskCreationOptions.RunContinuationsAsynchronously);
    int _sent, _received;

    /// <summary>Frames longer than `largest` end the connection.</summary>
    public FrameLink(Socket socket, int largest)
    {
        socket.NoDelay = true;
        LocalPort = (socket.LocalEndPoint as IPEndPoint)?.Port ?? 0;
        RemotePort = (socket.RemoteEndPoint as IPEndPoint)?.Port ?? 0;
        _stream = new NetworkStream(socket, ownsSocket: true);
        _reader = new FrameReader(largest);
        // Disposing the stream is what breaks off a pending read or write.
        _late.Token.Register(_stream.Dispose);
        _ = Write();
    }

    /// <summary>
    /// Stays true after `Close` until `Run` ends or the delay runs out.
    /// </summary>
    public bool IsOpen => !_late.IsCancellationRequested;

    public int LocalPort { get; }
    public int RemotePort { get; }

    public int FramesSent => Volatile.Read(ref _sent);
    public int FramesReceived => Volatile.Read(ref _received);

    public async Task<Exception?> Run(FrameHandler handler)
    {
        var piece = new byte[16384];
        try
        {
            int count;
            while ((count = await _stream.ReadAsync(piece).ConfigureAwait(false)) > 0)
            {
                _reader.Add(piece.AsSpan(0, count));
                // A frame points into the reader's buffer, so the handler must be done with it
                // before the next `Add`.
                while (_reader.Next(out var frame))
                {
                    handler(frame);
                    // Counted after the handler returns, so a frame still being handled, or one
                    // whose handler threw, is not included.
                    Interlocked.Increment(ref _received);
                }
            }
            return null;
        }
        catch (Exception e) when (IsEnd(e))
        {
            return null;
        }
        catch (Exception e)
        {
            return e;
        }
        finally
        {
            Drop();
            _ended.SetResult();
        }
    }

    public void Send(ArraySegment<byte> frame)
    {
        // Fails once the queue is completed; the array is then returned here, as `Write` will not
        // see it.
        if (_outgoing.Writer.TryWrite(frame))
            Interlocked.Increment(ref _sent);
        else
            ArrayPool<byte>.Shared.Return(frame.Array!);
    }

    public Task Close()
    {
        _outgoing.Writer.TryComplete();
        _late.CancelAfter(s_farewell);
        return _ended.Task;
    }

    public void Drop()
    {
        _outgoing.Writer.TryComplete();
        _late.Cancel();
    }

    async Task Write()
    {
        var frames = _outgoing.Reader;
        try
        {
            while (await frames.WaitToReadAsync().ConfigureAwait(false))
                while (frames.TryRead(out var frame))
                {
                    await _stream.WriteAsync(frame).ConfigureAwait(false);
                    ArrayPool<byte>.Shared.Return(frame.Array!);
                }
            // The other side reads to the end and closes; closing first could make it lose the last frames.
            _stream.Socket.Shutdown(SocketShutdown.Send);
        }
        catch (Exception e) when (IsEnd(e))
        {
            // Cancelling also ends the read in `Run`, which would otherwise keep waiting.
            Drop();
        }
    }

    static bool IsEnd(Exception e) => e is IOException or SocketException or ObjectDisposedException;
}
