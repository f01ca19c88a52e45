using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>The garrison of a wonder, for the members of the alliance that holds it.</summary>
internal sealed class WonderMessages : SocketAction
{
    public void REQ_WONDER_VIEW() => Send(AckWonderView, Held().GarrisonView());

    public void REQ_WONDER_DISMISS() => SendHome(Led());

    public void REQ_WONDER_REPATRIATE() => SendHome(Led(), Player.IdOf(Id("uid")));

    public void REQ_WONDER_BACK() => SendHome(Held(), Player.Id);

    private Wonder Held() =>
        Wonder.Find(Tx, Body.Int("k"), Id("wonderId")) is { Holder: not 0 } wonder
        && wonder.Holder == Player.AllianceId
        ? wonder
        : throw new RefusalException("msg_wonder_foreign");

    private Wonder Led() =>
        Held() is var wonder && wonder.Garrison.Concat(wonder.Coming).FirstOrDefault()?.Owner == Player.Id
            ? wonder
            : throw new RefusalException("garrison_leader_only");

    private void SendHome(Wonder wonder, long lord = 0) =>
        wonder.Garrison.Concat(wonder.Coming).Where(march => lord == 0 || march.Owner == lord).ToList()
            .ForEach(march => Tx.Marches.Dismiss(march, Player));
}
