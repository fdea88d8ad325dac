/*
 * Answers the product list request with a default answer and no products.
 */
namespace OVMod.Server.Api.Store;

public static class StoreRequests
{
    [Request<ANS_PRODUCTLIST>(EHttpVer.POST, HttpNetworkManager.Cmd_ProductList)]
    public static byte[] List(Call call) => Answer.Of(default(ANS_PRODUCTLIST), new List<PRODUCT_INFO>());
}
