namespace Movra.Game;

/// <summary>Pays through Alipay's mobile gateway, which takes the signature after all other parameters.</summary>
public sealed class AliPayAdapter() : AliPayBase<AliPayAdapter>("alipay_gateway")
{
    protected override string CreateQuery(JsonTree signed) =>
        $"{FormatParameters(signed, null)}&sign={signed.GetString("sign")}";
}
