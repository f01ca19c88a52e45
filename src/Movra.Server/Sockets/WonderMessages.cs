using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>
/// Requests about the garrison of a wonder. Only members of the alliance that holds the wonder may send them.
/// </summary>
internal sealed class WonderMessages : SocketAction
{
    public void REQ_WONDER_VIEW() => Send(AckWonderView, RequireHeldWonder().GarrisonView());

    public void REQ_WONDER_DISMISS() => SendHome(RequireLedWonder());

    public void REQ_WONDER_REPATRIATE() => SendHome(RequireLedWonder(), Player.IdOf(GetId("uid")));

    public void REQ_WONDER_BACK() => SendHome(RequireHeldWonder(), Player.Id);

    private Wonder RequireHeldWonder() =>
        Wonder.Find(Tx, Body.Int("k"), GetId("wonderId")) is { HolderId: not 0 } wonder
        && wonder.HolderId == Player.AllianceId
        ? wonder
        : throw new RefusalException("msg_wonder_foreign");

    private Wonder RequireLedWonder() =>
        RequireHeldWonder() is var wonder
        && wonder.Garrison.Concat(wonder.Incoming).FirstOrDefault()?.OwnerId == Player.Id
            ? wonder
            : throw new RefusalException("garrison_leader_only");

    private void SendHome(Wonder wonder, long lord = 0) =>
        wonder.Garrison.Concat(wonder.Incoming).Where(march => lord == 0 || march.OwnerId == lord).ToList()
            .ForEach(march => Tx.Marches.Dismiss(march, Player));
}
