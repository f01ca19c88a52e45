namespace Movra.Game;

/// <summary>Alipay's open gateway, which has the signature among the parameters.</summary>
public sealed class AliPay2Adapter() : AliPayBase<AliPay2Adapter>("alipay2_gateway")
{
    protected override string Query(JsonTree signed) => Parameters(signed, "sign");
}
