#pragma once
#include "doors/Sharing.h"
#include "doors/SocialNetwork.h"
#include "player/BasePlayerService.h"
#include "records/Response.h"

namespace resources {
class ResourceManager;
}

namespace service {
class IPlayerService;
}

namespace dataModel {

// The form fields that the storage requires for one upload.
struct GetImageUploadCredentialsResponse : Response {
    std::string bucketURL, formKey, formCredential, formAlgorithm, formDate, securityToken, encodedPolicy, signature, filename;
    static void describe(Describe<GetImageUploadCredentialsResponse>&);
};

}

namespace service {

class IStatsController;

class ImageUploadService : public BaseService, public IImageUpload {
public:
    void uploadImage(const display::Bitmap&, Uploaded) override;

    void start() override;

private:
    void credentialsArrived(const dataModel::GetImageUploadCredentialsResponse&);
    void end(const std::string& path);

    Bytes _picture; // not empty while an upload is running
    Uploaded _uploaded;
    net::HttpCall _upload;
    bool _isAgain = false; // the line has broken off during the first attempt

    Inject<net::HttpClient> _storage;
    Inject<IStatsController> _stats;
};

class UploadProfilePicService : public BasePlayerService, public IProfilePicUpload {
public:
    UploadProfilePicService() { repeatsRequests = true; }
    void uploadProfilePic(const display::Bitmap&) override;

private:
    Inject<ImageUploadService> _images;
    Inject<IPlayerService> _players;
    InjectOptional<resources::ResourceManager> _resources;
};

}
