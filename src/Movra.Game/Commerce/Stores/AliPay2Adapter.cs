namespace Movra.Game;

/// <summary>Pays through Alipay's open gateway, which takes the signature as one of the parameters.</summary>
public sealed class AliPay2Adapter() : AliPayBase<AliPay2Adapter>("alipay2_gateway")
{
    protected override string CreateQuery(JsonTree signed) => FormatParameters(signed, "sign");
}
