namespace Willowgate.PracticeServer;

/// <summary>One connection to one of the gateways.</summary>
public sealed partial class Session
{
    const double SecondsToRepeat = 0.3;

    readonly IFrameLink _link;
    readonly StateSet _connectionStates = new();

    readonly LateLine _toClient, _toServer;

    internal Session(Server server, IFrameLink link, bool isGame)
    {
        Server = server;
        _connectionStates.Session = this;
        IsGame = isGame;
        _link = link;
        (_toClient, _toServer) = (new(server), new(server));
    }

    public Server Server { get; }

    /// <summary>It leads to a game server, not to the login server.</summary>
    public bool IsGame { get; }

    /// <summary>The client's identity record; null until it arrives.</summary>
    public Identity? Identity { get; internal set; }

    /// <summary>The role that plays here; 0 until one is chosen.</summary>
    public long Role
    {
        get;
        set
        {
            HasLeft = field != 0 && value == 0;
            field = value;
            States.Session = this;
        }
    }

    /// <summary>The role that played here has gone back to the selection.</summary>
    internal bool HasLeft { get; private set; }

    internal IFrameLink Link => _link;

    internal StateSet States => Role == 0 ? _connectionStates : Server.StatesOf(Role);

    /// <summary>While set, `Send` sends nothing.</summary>
    bool IsMuted { get; set; }

    /// <summary>The result code with which the current request is to be refused, else 0.</summary>
    public int Refusal { get; internal set; }

    /// <summary>This feature's own state of the role. It outlives the connection; before a role is chosen it
    /// belongs to the connection alone.</summary>
    public T Of<T>() where T : class, new() => States.Get<T>();

    /// <summary>The same, but empty again on each day.</summary>
    public T Today<T>() where T : class, new() => Of<OfToday<T>>().On(Server.Day);

    public void Send(IMessage message) => Send(message, null);

    /// <summary>Sends the result of a deed, again after a reconnect if the connection was lost before.</summary>
    public void SendSurely(IMessage message) => States.SendSurely(message);

    /// <summary>`sent` runs when the message goes out on an open connection, or when none is to go out.</summary>
    internal void Send(IMessage message, Action? sent)
    {
        if (Server.IsSilent || IsMuted)
        {
            sent?.Invoke();
            return;
        }
        Server.Note(Kind.Reply, message.MessageId);
        var frame = Frame.Write(FrameCommand.BufferAck, message);
        if (Server.Drills.Repeats)
        {
            // A frame is gone once it is sent.
            var copy = Frame.Write(FrameCommand.BufferAck, message);
            Server.After(SecondsToRepeat, () => _link.Send(copy));
        }
        if (!_toClient.Delays(message.MessageId, SendNow))
            SendNow();

        void SendNow()
        {
            if (_link.IsOpen)
                sent?.Invoke();
            _link.Send(frame);
        }
    }

    /// <summary>Changes the role without a message, when the client is about to get the full state anyway.</summary>
    internal void Silently(Action change)
    {
        IsMuted = true;
        try
        {
            change();
        }
        finally
        {
            IsMuted = false;
        }
    }

    /// <summary>The time by which the client sets its clock. The first one starts its heartbeats.</summary>
    public void SendServerTime() => Send(new gs2c_servertime { servertime = Server.Now });

    /// <summary>Ends the connection after what was sent.</summary>
    public void Close() => _link.Close();

    internal void Drop() => _link.Drop();

    internal void Accept(Identity identity)
    {
        Identity = identity;
        _link.Send(Frame.Write(FrameCommand.InformationAck, []));
        var assigned = new MMO_MemoryStream();
        assigned.WriteByte(identity.ServerType);
        assigned.WriteInt(identity.ServerId);
        _link.Send(Frame.Write(FrameCommand.BufferAck, (int)GameCode.CMD_W2C_ASSUGN_IDENTITY, assigned.ToArray()));
    }

    /// <summary>`answer` runs when the request has come over a slow line. What is still under way
    /// when that is lost, is lost with it.</summary>
    internal void Hear(int request, Action answer)
    {
        bool isLate = _toServer.Delays(request, () =>
        {
            if (_link.IsOpen)
                answer();
        });
        if (!isLate)
            answer();
    }

    /// <summary>Reads until the connection ends. Messages are parsed here and answered on the server's thread.</summary>
    internal async Task Serve()
    {
        var reason = await _link.Run(Receive).ConfigureAwait(false);
        Server.Post(() => Server.EndSession(this, reason));
    }

    void Receive(Frame frame)
    {
        if (frame.Command == FrameCommand.InformationReq)
        {
            var identity = Identity.Read(frame.Body);
            Server.Post(() => Server.Identify(this, identity));
            return;
        }
        if (frame.Command != FrameCommand.BufferReq)
            throw new WireException($"a client never sends command {frame.Command}");

        var id = frame.Id;
        var message = MessageTable.New(id);
        var unknown = WireReader.UnknownFields;
        message?.ReadFrom(frame.Body);
        unknown = WireReader.UnknownFields - unknown;
        Server.Post(() => Server.Answer(this, id, message, unknown));
    }
}

/// <summary>The identity record that a client sends to a gateway.</summary>
public sealed record Identity(byte Version, byte ServerType, int ServerId, string Platform, string DeviceId, string Device)
{
    internal static Identity Read(ReadOnlySpan<byte> record)
    {
        var from = new MMO_MemoryStream(record.ToArray());
        var identity = new Identity((byte)from.ReadByte(), (byte)from.ReadByte(), from.ReadInt(),
            from.ReadUTF8String(), from.ReadUTF8String(), $"{from.ReadUTF8String()}, {from.ReadUTF8String()}, {from.ReadUTF8String()}");
        from.ReadInt();             // memory
        from.ReadUTF8String();      // system
        from.ReadInt();             // processors
        from.ReadUTF8String();
        from.ReadInt();             // graphics memory
        from.ReadBool();
        if (from.Length - from.Position < 4)
            throw new WireException($"an identity record of {record.Length} bytes is too short");
        return identity;
    }
}
