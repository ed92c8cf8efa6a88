#include "sharing/ImageUploadService.h"
#include "base/Error.h"
#include "base/Log.h"
#include "base/Random.h"
#include "core/IStatsController.h"
#include "display/ImageFiles.h"
#include "doors/Accounts.h"
#include "reflect/Describe.h"
#include "resources/ResourceManager.h"
#include "server/ServiceHub.h"
#include "sharing/MultipartFormDataRequestBuilder.h"

void dataModel::GetImageUploadCredentialsResponse::describe(Describe<GetImageUploadCredentialsResponse>& c)
{
    using T = GetImageUploadCredentialsResponse;
    c.base<Response>();
    c.fields<&T::bucketURL, &T::formKey, &T::formCredential, &T::formAlgorithm, &T::formDate, &T::securityToken,
        &T::encodedPolicy, &T::signature, &T::filename>();
}

namespace service {

void ImageUploadService::uploadImage(const display::Bitmap& image, Uploaded uploaded)
{
    if (!_picture.isEmpty()) {
        log(Level::ERROR, "Image upload request cancelled. Existing image upload already in progress.");
        later(0, [uploaded] { uploaded(""); });
        return;
    }
    constexpr int quality = 80;
    _picture = display::writeJpeg(image, quality);
    _uploaded = std::move(uploaded);
    _stats->event({"Viral", "image_upload", "pixels", std::to_string(image.height() * image.width())});
    _stats->event({"Viral", "image_upload", "size", std::to_string(_picture.size())});
    post("getImageUploadCredentials", &ImageUploadService::credentialsArrived);
}

// After a reload, earlier requests get no answer any more, so end the upload.
void ImageUploadService::start()
{
    BaseService::start();
    if (!_picture.isEmpty() && !isProcessing() && !_upload.isRunning())
        end("");
}

void ImageUploadService::credentialsArrived(const dataModel::GetImageUploadCredentialsResponse& form)
{
    if (form.status != "OK") {
        log(Level::ERROR, "Failed to retrieve image upload credentials with status " + form.status);
        end("");
        return;
    }
    constexpr double patience = 60;
    try {
        if (!form.bucketURL.starts_with("https://"))
            throw DataError("the storage must be a safe one");
        net::HttpRequest request = MultipartFormDataRequestBuilder(form.bucketURL)
                                       .withField("key", form.formKey)
                                       .withField("Content-Type", "image/jpeg")
                                       .withField("X-Amz-Credential", form.formCredential)
                                       .withField("X-Amz-Algorithm", form.formAlgorithm)
                                       .withField("X-Amz-Date", form.formDate)
                                       .withField("x-amz-security-token", form.securityToken)
                                       .withField("Policy", form.encodedPolicy)
                                       .withField("X-Amz-Signature", form.signature)
                                       .withFile("file", form.filename, "image/jpeg", _picture)
                                       .request(random());
        request.silence = patience;
        _upload = _storage->send(std::move(request), {.end = bind([this, path = form.formKey](const net::HttpAnswer& answer) {
            const bool isLost = answer.end != net::HttpAnswer::Complete && answer.end != net::HttpAnswer::BadStatus;
            if (isLost && !std::exchange(_isAgain, true)) // each upload needs its own credentials
                return post("getImageUploadCredentials", &ImageUploadService::credentialsArrived);
            if (answer.end == net::HttpAnswer::Complete)
                log(Level::DEBUG, "Successful upload of image to S3");
            else
                log(Level::ERROR,
                    "Failed to upload image to S3 with error: " + answer.errorText + " " + std::to_string(answer.status));
            end(answer.end == net::HttpAnswer::Complete ? path : "");
        })});
    } catch (const DataError& error) {
        log(Level::ERROR, "Failed to upload image to S3 with error: " + error.message());
        end("");
    }
}

void ImageUploadService::end(const std::string& path)
{
    _picture = {};
    _isAgain = false;
    std::exchange(_uploaded, {})(path);
}

void UploadProfilePicService::uploadProfilePic(const display::Bitmap& image)
{
    _images->uploadImage(image, bind([this, owner = hub->userId()](const std::string& path) {
        constexpr const char* request = "profilepic/upload";
        if (owner != hub->userId()) // somebody else has logged in meanwhile
            return;
        if (path.empty()) {
            log(Level::ERROR, "UploadProfilePicService::imageUploadFailed!");
            return onRefusal(request, *make<dataModel::Response>()); // the player would look for the new picture in vain
        }
        const std::string address = _resources ? _resources->getFinalUrl(path) : path;
        post(request, {{"profileUrl", address}}, [this, address](const Value&, const dataModel::Response& response) {
            _players->updatePlayerDataWhenReady(); // the first picture earns the player chips
            if (response.status != "OK") {
                log(Level::ERROR, "UploadProfilePicService::setting profile pic failed!");
                return;
            }
            if (auto* identity = _playerModel->identity())
                identity->imageUrl = address;
            _playerModel->setImageUrl(address);
        });
    }));
}

}
